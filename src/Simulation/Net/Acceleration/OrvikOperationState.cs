namespace Tulvo.Runtime;

public enum OrvikOperationState
{
    Idle = 0,
    Starting = 1,
    Started = 2,
    Failed = 3,
    Stopping = 4,
}
