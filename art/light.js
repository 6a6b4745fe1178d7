/**
 * The one light of all pictures, as a filter: it falls from the upper left. Shade is a darker, cooler tone of the
 * shape's own colour, the lit rim a lighter, warmer one, both sprayed on in fine grain.
 */
export function light(/** @type {string} */ id, /** @type {number} */ depth) {
  return `<filter id="${id}" x="-50%" y="-50%" width="200%" height="200%" color-interpolation-filters="sRGB">
    <feTurbulence type="fractalNoise" baseFrequency=".55" seed="4"/>
    <feColorMatrix values="0 0 0 0 0  0 0 0 0 0  0 0 0 0 0  2.4 0 0 0 -.7" result="grain"/>
    <feGaussianBlur in="SourceAlpha" stdDeviation="${depth}"/>
    <feOffset dx="${-1.15 * depth}" dy="${-depth}" result="lit"/>
    <feComposite in="SourceAlpha" in2="lit" operator="out"/>
    <feComposite in2="grain" operator="arithmetic" k2="1.5" k3=".9" k4="-.95" result="shade"/>
    <feColorMatrix in="SourceGraphic" values=".74 0 0 0 0  0 .69 0 0 0  0 0 .8 0 .03  0 0 0 1 0"/>
    <feComposite in2="shade" operator="in" result="dark"/>
    <feGaussianBlur in="SourceAlpha" stdDeviation="${depth / 3}"/>
    <feOffset dx="${depth * 0.42}" dy="${depth * 0.46}" result="unlit"/>
    <feComposite in="SourceAlpha" in2="unlit" operator="out"/>
    <feComposite in2="grain" operator="arithmetic" k2=".9" k3=".7" k4="-.8" result="rim"/>
    <feColorMatrix in="SourceGraphic" values=".6 0 0 0 .4  0 .6 0 0 .37  0 0 .62 0 .3  0 0 0 1 0"/>
    <feComposite in2="rim" operator="in" result="bright"/>
    <feMerge result="all"><feMergeNode in="SourceGraphic"/><feMergeNode in="dark"/><feMergeNode in="bright"/></feMerge>
    <feComposite in="all" in2="SourceAlpha" operator="in"/>
  </filter>`;
}
