namespace Tulvo.Runtime;

// The two listeners that the service knows. Their lists are replaced as a whole, since events come from other threads.
public static partial class TulvoApi
{
    private sealed class InnerAccCallback : IAccCallback
    {
        public volatile IAccCallback[] Callbacks = [];

        public bool NeedPackageNames => false;

        public bool NeedPathDetails => false;

        public void OnAccDataUpdate(long tRx, long tTx, PathDetail[] pathDetails) =>
            Array.ForEach(Callbacks, callback => callback.OnAccDataUpdate(tRx, tTx, pathDetails));

        public void OnSummaryInfoUpdate(string summaryInfo) =>
            Array.ForEach(Callbacks, callback => callback.OnSummaryInfoUpdate(summaryInfo));

        public void OnNetworkStateChanged(int type, bool available, string ip) =>
            Array.ForEach(Callbacks, callback => callback.OnNetworkStateChanged(type, available, ip));

        public void OnAccSuccess(string[] packageNames, string ip, int port) =>
            Array.ForEach(Callbacks, callback => callback.OnAccSuccess(packageNames, ip, port));

        public void OnAccFail(string[] packageNames, int errorCode) =>
            Array.ForEach(Callbacks, callback => callback.OnAccFail(packageNames, errorCode));
    }

    private sealed class InnerMeasureCallback : IMeasureCallback
    {
        public volatile IMeasureCallback[] Callbacks = [];

        public void onStartTulvo(int code) => Array.ForEach(Callbacks, callback => callback.onStartTulvo(code));
        public void onStopTulvo(int code) => Array.ForEach(Callbacks, callback => callback.onStopTulvo(code));
        public void onStartQos(int code) => Array.ForEach(Callbacks, callback => callback.onStartQos(code));
        public void onNoPolicy(int code) => Array.ForEach(Callbacks, callback => callback.onNoPolicy(code));
        public void onAccException(int errorCode) => Array.ForEach(Callbacks, callback => callback.onAccException(errorCode));
        public void onRttChanged(int type, int rtt) => Array.ForEach(Callbacks, callback => callback.onRttChanged(type, rtt));
        public void onAccStateChanged(int state, int code) => Array.ForEach(Callbacks, callback => callback.onAccStateChanged(state, code));

        public void onDetectServerUpdate(int type, string ip, int port) =>
            Array.ForEach(Callbacks, callback => callback.onDetectServerUpdate(type, ip, port));
    }
}
