namespace Tulvo.Runtime;

public enum OrvikProxyConnState
{
    Idle = 0,
    Connecting = 1,
    Connected = 2,
    ConnectFailed = 3,
}
