namespace Tulvo.Runtime;

public enum AccMode
{
    ACC_MOD_BONDING = 1,
    ACC_MOD_REDUNDANT = 2,
    ACC_MOD_FASTSWITCHING = 3,
}
