using System.Text;

namespace Tulvo.Runtime;

/// <summary>How to accelerate, by the service's own keys. What isn't set is left out.</summary>
public sealed class AccConfig
{
    public Dictionary<string, int>? mAccNodes;
    public List<string>? mPluginClassNameList;
    public Dictionary<string, int>? mRouteIps;
    public List<AccRule>? mAccRules;
    public List<string>? mBlackList;
    public List<string>? mWhiteList;
    public Dictionary<int, int>? mPriority;
    public AccMode? mAccMode;
    public int? mInterval;
    public int? mIpMode;
    public int? mAccLinks;
    public int? mCongestionMode;
    public int? mSocksPort;
    public int? mStartForeground;
    public int? mConditions;
    public string? mDns;
    public bool? mEncryption;
    public bool? mTCPDirect;
    public bool? mUDPDirect;
    public bool? mAllowByPass;
    public bool? mSocksEnable;
    public bool? mVpnKeepAlive;
    public string? mSocksUsername;
    public string? mSocksPassword;

    /// <summary>All paths at once, and a local proxy on a port of the service's choice.</summary>
    public static AccConfig Redundant => new()
    {
        mAccMode = AccMode.ACC_MOD_REDUNDANT,
        mSocksPort = 0,
        mStartForeground = 0,
        mSocksEnable = true,
    };

    public override string ToString() => new StringBuilder().AppendRecord(
        (nameof(mAccNodes), mAccNodes),
        (nameof(mPluginClassNameList), mPluginClassNameList),
        (nameof(mRouteIps), mRouteIps),
        (nameof(mAccRules), mAccRules),
        (nameof(mBlackList), mBlackList),
        (nameof(mWhiteList), mWhiteList),
        (nameof(mPriority), mPriority),
        (nameof(mAccMode), mAccMode),
        (nameof(mInterval), mInterval),
        (nameof(mIpMode), mIpMode),
        (nameof(mAccLinks), mAccLinks),
        (nameof(mCongestionMode), mCongestionMode),
        (nameof(mSocksPort), mSocksPort),
        (nameof(mStartForeground), mStartForeground),
        (nameof(mConditions), mConditions),
        (nameof(mDns), mDns),
        (nameof(mEncryption), mEncryption),
        (nameof(mTCPDirect), mTCPDirect),
        (nameof(mUDPDirect), mUDPDirect),
        (nameof(mAllowByPass), mAllowByPass),
        (nameof(mSocksEnable), mSocksEnable),
        (nameof(mVpnKeepAlive), mVpnKeepAlive),
        (nameof(mSocksUsername), mSocksUsername),
        (nameof(mSocksPassword), mSocksPassword)).ToString();
}
