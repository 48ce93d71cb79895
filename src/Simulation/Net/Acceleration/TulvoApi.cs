using System.Globalization;

namespace Tulvo.Runtime;

/// <summary>
/// The program's side of the acceleration service: answers become tasks, and each event goes to every registered listener.
/// Nothing here changes threads.
/// </summary>
public static partial class TulvoApi
{
    private static readonly Lock Gate = new();
    private static readonly Dictionary<int, object> CallbackRefs = [];
    private static readonly InnerAccCallback AccCallbackInstance = new();
    private static readonly InnerMeasureCallback MeasureCallbackInstance = new();
    private static int _callbackIdGenerator;

    // The service's ids of the two objects above. Those who register meanwhile wait for the same answer.
    private static Task<int>? _accCallbackRegistered;
    private static Task<int>? _measureCallbackRegistered;

    /// <summary>What stands behind it; a phone puts its own here.</summary>
    public static ITulvoService Service { get; set; } = new NoTulvoService();

    public static bool Initiated { get; private set; }

    /// <summary>Neither the device's id nor the key is kept or logged.</summary>
    public static void Init(string deviceId, string dataKey, bool debug)
    {
        Service.Init(deviceId, dataKey, debug);
        Initiated = Service.IsAvailable;
    }

    public static bool IsUsingVpn()
    {
        if (Initiated)
            return Service.IsVpnConnected;
        Log.Error("call Init first");
        return false;
    }

    public static Task Register(bool isActivateCellular, int mode, IRegisterCallback registerCallback) =>
        Ask(answer => Service.Register(answer, isActivateCellular, mode, registerCallback));

    public static Task<int> StartAcc(AccConfig config) => AskNumber(answer => Service.StartAcc(answer, config.ToString()));

    public static Task StopAcc() => Ask(Service.StopAcc);

    public static Task StartMeasure(MeasureConfig config) => Ask(answer => Service.StartMeasure(answer, config.ToString()));

    public static Task StopMeasure() => Ask(Service.StopMeasure);

    private static Task<string> Ask(Action<IApiCallback> call)
    {
        var answer = new AsyncApiCallback();
        call(answer);
        return answer.Result;
    }

    private static async Task<int> AskNumber(Action<IApiCallback> call) =>
        int.Parse(await Ask(call).ConfigureAwait(false), NumberStyles.Integer, CultureInfo.InvariantCulture);

    /// <summary>Answers the id by which the listener goes again.</summary>
    public static async Task<int> RegisterAccCallback(IAccCallback accCallback)
    {
        Task<int> registration;
        lock (Gate)
        {
            registration = _accCallbackRegistered = Reuse(_accCallbackRegistered)
                ?? AskNumber(answer => Service.RegisterAccCallback(answer, AccCallbackInstance));
        }
        await registration.ConfigureAwait(false);
        lock (Gate)
        {
            AccCallbackInstance.Callbacks = [.. AccCallbackInstance.Callbacks, accCallback];
            return Remember(accCallback);
        }
    }

    public static async Task<int> RegisterMeasureCallback(IMeasureCallback callback)
    {
        Task<int> registration;
        lock (Gate)
        {
            registration = _measureCallbackRegistered = Reuse(_measureCallbackRegistered)
                ?? AskNumber(answer => Service.RegisterMeasureCallback(answer, MeasureCallbackInstance));
        }
        await registration.ConfigureAwait(false);
        lock (Gate)
        {
            MeasureCallbackInstance.Callbacks = [.. MeasureCallbackInstance.Callbacks, callback];
            return Remember(callback);
        }
    }

    private static Task<int>? Reuse(Task<int>? registration) =>
        registration is { IsFaulted: false, IsCanceled: false } ? registration : null;

    private static int Remember(object callback)
    {
        CallbackRefs.Add(++_callbackIdGenerator, callback);
        return _callbackIdGenerator;
    }

    public static void UnregisterAccCallback(int callbackId)
    {
        lock (Gate)
        {
            if (!CallbackRefs.TryGetValue(callbackId, out object? found))
                return;
            AccCallbackInstance.Callbacks = Without(AccCallbackInstance.Callbacks, (IAccCallback)found);
            CallbackRefs.Remove(callbackId);
        }
    }

    public static void UnregisterMeasureCallback(int callbackId)
    {
        lock (Gate)
        {
            if (!CallbackRefs.TryGetValue(callbackId, out object? found))
                return;
            MeasureCallbackInstance.Callbacks = Without(MeasureCallbackInstance.Callbacks, (IMeasureCallback)found);
            CallbackRefs.Remove(callbackId);
        }
    }

    private static T[] Without<T>(T[] callbacks, T callback)
    {
        var rest = new List<T>(callbacks);
        rest.Remove(callback);
        return [.. rest];
    }

    /// <summary>Of all owners; the service is told too.</summary>
    public static void ClearCallbacks()
    {
        Task<int>? measure, acc;
        lock (Gate)
        {
            CallbackRefs.Clear();
            MeasureCallbackInstance.Callbacks = [];
            AccCallbackInstance.Callbacks = [];
            (measure, _measureCallbackRegistered) = (_measureCallbackRegistered, null);
            (acc, _accCallbackRegistered) = (_accCallbackRegistered, null);
        }
        if (measure is { IsCompletedSuccessfully: true })
            Service.UnregisterMeasureCallback(new AsyncApiCallback(), measure.Result);
        if (acc is { IsCompletedSuccessfully: true })
            Service.UnregisterAccCallback(new AsyncApiCallback(), acc.Result);
    }

    private sealed class AsyncApiCallback : IApiCallback
    {
        private readonly TaskCompletionSource<string> _tcs = new();

        public Task<string> Result => _tcs.Task;

        public void OnSuccess(string jsonData) => _tcs.TrySetResult(jsonData);

        public void OnError(string code, string message, string stack) =>
            _tcs.TrySetException(new IOException($"code: {code}, msg: {message}, stack: {stack}"));
    }
}
