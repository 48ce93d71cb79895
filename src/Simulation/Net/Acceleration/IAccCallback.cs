namespace Tulvo.Runtime;

/// <summary>Hears of the acceleration, on the service's threads. A listener writes only the events that it cares for.</summary>
public interface IAccCallback
{
    /// <summary>Wants the names of accelerated programs; else it gets none.</summary>
    bool NeedPackageNames => false;

    /// <summary>Wants the figures of each path; else it gets none.</summary>
    bool NeedPathDetails => false;

    void OnAccDataUpdate(long tRx, long tTx, PathDetail[] pathDetails)
    {
    }

    void OnSummaryInfoUpdate(string summaryInfo)
    {
    }

    void OnNetworkStateChanged(int type, bool available, string ip)
    {
    }

    void OnAccSuccess(string[] packageNames, string ip, int port)
    {
    }

    void OnAccFail(string[] packageNames, int errorCode)
    {
    }
}
