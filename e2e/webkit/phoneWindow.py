#!/usr/bin/python3
"""A WebKit window of a phone's size that keeps its data, started by WebKitWebDriver. Arguments: FOLDER LANGUAGE"""
import sys
import gi
gi.require_version('Gtk', '3.0')
gi.require_version('WebKit2', '4.1')
from gi.repository import Gtk, WebKit2

folder, language = sys.argv[1:3]
# What iPhones have and this port leaves switched off.
features = {'FileSystem', 'FileSystemWritableStream', 'AccessHandle', 'StorageAPI', 'StorageAPIEstimate', 'WebShareFileAPI'}

data = WebKit2.WebsiteDataManager(base_data_directory=f'{folder}/data', base_cache_directory=f'{folder}/cache')
context = WebKit2.WebContext.new_with_website_data_manager(data)
context.set_preferred_languages([language])
context.set_automation_allowed(True)
settings = WebKit2.Settings()
settings.set_enable_media_stream(True)
settings.set_enable_mock_capture_devices(True)
settings.set_enable_write_console_messages_to_stdout(True)
every = WebKit2.Settings.get_all_features()
for index in range(every.get_length()):
    feature = every.get(index)
    if feature.get_identifier() in features:
        settings.set_feature_enabled(feature, True)

window = Gtk.Window(decorated=False)
window.set_default_size(390, 844)


def create_view(_session):
    view = WebKit2.WebView(web_context=context, settings=settings, is_controlled_by_automation=True)
    view.connect('permission-request', lambda _view, request: request.allow() or True)
    view.connect('close', lambda _view: Gtk.main_quit())
    window.add(view)
    window.show_all()
    return view


def begin(_context, session):
    about = WebKit2.ApplicationInfo()
    about.set_name('phone')
    session.set_application_info(about)
    session.connect('create-web-view', create_view)


def save(_context, download):
    path = f'file://{folder}/downloads/'
    download.connect('decide-destination', lambda _download, name: download.set_destination(path + name) or True)


context.connect('automation-started', begin)
context.connect('download-started', save)
Gtk.main()
