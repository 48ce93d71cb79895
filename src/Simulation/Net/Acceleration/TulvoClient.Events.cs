namespace Tulvo.Runtime;

// What the service reports, on its own threads. Only starts and stops move to the main loop.
public sealed partial class TulvoClient
{
    public void OnAccServerStarted()
    {
        Log.Info("TulvoSDK OnAccServerStarted");
        AccServerState = OrvikOperationState.Started;
        AccServerStateChangedEvent?.Invoke(true);
    }

    public void OnAccServerKilled()
    {
        Log.Info("TulvoSDK OnAccServerKilled");
        AccServerState = OrvikOperationState.Idle;
        DisconnectProxySocket();
        AccServerStateChangedEvent?.Invoke(false);
    }

    private sealed class InnerAccCallback(TulvoClient _accClient) : IAccCallback
    {
        public bool NeedPackageNames => _accClient.AccCallback?.NeedPackageNames ?? false;

        public bool NeedPathDetails => _accClient.AccCallback?.NeedPathDetails ?? false;

        /// <summary>None while no acceleration is wanted.</summary>
        private IAccCallback? Listener => _accClient._accState ? _accClient.AccCallback : null;

        public void OnAccDataUpdate(long tRx, long tTx, PathDetail[] pathDetails)
        {
            if (!_accClient._accState)
                return;
            Dirtyable<List<PathDetail>> paths = _accClient.Metrics.AccPathDetails;
            lock (paths)
            {
                paths.Data.Clear();
                paths.Data.AddRange(pathDetails);
                paths.Dirty = true;
            }
            Listener?.OnAccDataUpdate(tRx, tTx, pathDetails);
        }

        public void OnSummaryInfoUpdate(string summaryInfo) => Listener?.OnSummaryInfoUpdate(summaryInfo);

        public void OnNetworkStateChanged(int type, bool available, string ip) => Listener?.OnNetworkStateChanged(type, available, ip);

        public void OnAccSuccess(string[] packageNames, string ip, int port)
        {
            if (!_accClient._accState)
                return;
            _accClient.OnAccServerStarted();
            Listener?.OnAccSuccess(packageNames, ip, port);
        }

        public void OnAccFail(string[] packageNames, int errorCode)
        {
            if (!_accClient._accState)
                return;
            _accClient.AccServerState = OrvikOperationState.Failed;
            Listener?.OnAccFail(packageNames, errorCode);
        }
    }

    private sealed class InnerMeasureCallback(TulvoClient _accClient) : IMeasureCallback
    {
        private bool IsDynamic => _accClient.AccStrategy == AccStrategy.Dynamic;

        /// <summary>None while no measurement is wanted.</summary>
        private IMeasureCallback? Listener => _accClient._measureState ? _accClient.MeasureCallback : null;

        public void onStartTulvo(int code)
        {
            if (!_accClient._measureState)
                return;
            Log.Info("TulvoSDK Measure: onStartTulvo: " + code);
            if (IsDynamic)
                _accClient._shouldUseAcc = true;
            MainLoop.Post(() => _accClient.StartAcc().Forget());
            Listener?.onStartTulvo(code);
        }

        public void onStopTulvo(int code)
        {
            if (!_accClient._measureState)
                return;
            Log.Info("TulvoSDK Measure: onStopTulvo: " + code);
            if (IsDynamic)
            {
                _accClient._shouldUseAcc = false;
                if (_accClient.ShouldStopAccNow?.Invoke() == true)
                    MainLoop.Post(() => _accClient.StopAcc().Forget());
            }
            Listener?.onStopTulvo(code);
        }

        public void onStartQos(int code) => Listener?.onStartQos(code);

        public void onNoPolicy(int code) => Listener?.onNoPolicy(code);

        public void onAccException(int errorCode)
        {
            if (!_accClient._measureState)
                return;
            Log.Error("TulvoSDK Measure: onAccException: " + errorCode);
            Listener?.onAccException(errorCode);
        }

        public void onRttChanged(int type, int rtt)
        {
            if (!_accClient._measureState)
                return;
            Dirtyable<UdpAssociateMetrics> metrics = _accClient.Metrics.UdpAssociateMetrics;
            if (type == 0)
                metrics.Data.MobileRtt = rtt;
            else if (type == 1)
                metrics.Data.WifiRtt = rtt;
            else if (type == 2)
                metrics.Data.AccRtt = rtt;
            metrics.Dirty = true;
            Listener?.onRttChanged(type, rtt);
        }

        public void onAccStateChanged(int state, int code)
        {
            if (!_accClient._measureState)
                return;
            Log.Error($"TulvoSDK Measure: onAccStateChanged: {state}. code: {code}");
            if (state == 0)
                _accClient.OnAccServerKilled();
            Listener?.onAccStateChanged(state, code);
        }

        public void onDetectServerUpdate(int type, string ip, int port) => Listener?.onDetectServerUpdate(type, ip, port);
    }
}
