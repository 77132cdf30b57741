/** What buttons say that send an application: a part of a pattern, from ../sending.cpp. */
declare const SENDING: string;
