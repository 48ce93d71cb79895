namespace Tulvo.Runtime;

public enum OrvikSdkState
{
    Idle = 0,
    Initiated = 1,
}
