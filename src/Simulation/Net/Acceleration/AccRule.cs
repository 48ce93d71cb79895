using System.Text;

namespace Tulvo.Runtime;

/// <summary>Which traffic takes which way.</summary>
public sealed class AccRule
{
    public int? mPriority;
    public string? mSrcIPCIDR;
    public string? mDstIPCIDR;
    public string? mSrcPortRange;
    public string? mDstPortRange;
    public string? mProto;
    public int? mMode;

    public override string ToString() => new StringBuilder().AppendRecord(
        (nameof(mPriority), mPriority),
        (nameof(mSrcIPCIDR), mSrcIPCIDR),
        (nameof(mDstIPCIDR), mDstIPCIDR),
        (nameof(mSrcPortRange), mSrcPortRange),
        (nameof(mDstPortRange), mDstPortRange),
        (nameof(mProto), mProto),
        (nameof(mMode), mMode)).ToString();
}
