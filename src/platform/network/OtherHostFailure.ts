import { DavFailure } from './DavFailure';

/** A server led to another host, which asks for the login. It was not sent there: the user has to agree first. */
export class OtherHostFailure extends DavFailure {
  constructor(readonly host: string) {
    super(401, `${host} asks for the password.`);
  }
}
