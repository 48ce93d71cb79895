namespace Tulvo.Runtime;

/// <summary>
/// The acceleration service of a phone, a library beside the program. Calls return at once; their answers and all events
/// come on the service's own threads.
/// </summary>
public interface ITulvoService
{
    /// <summary>This machine has the service.</summary>
    bool IsAvailable { get; }

    bool IsVpnConnected { get; }

    void Init(string deviceId, string dataKey, bool debug);

    void Register(IApiCallback answer, bool isActivateCellular, int mode, IRegisterCallback registerCallback);

    /// <summary>Answers the port of the local proxy.</summary>
    void StartAcc(IApiCallback answer, string config);

    void StopAcc(IApiCallback answer);

    void StartMeasure(IApiCallback answer, string config);

    void StopMeasure(IApiCallback answer);

    /// <summary>Answers an id, by which the callback is taken away again.</summary>
    void RegisterAccCallback(IApiCallback answer, IAccCallback callback);

    void UnregisterAccCallback(IApiCallback answer, int id);

    /// <summary>Answers an id, by which the callback is taken away again.</summary>
    void RegisterMeasureCallback(IApiCallback answer, IMeasureCallback callback);

    void UnregisterMeasureCallback(IApiCallback answer, int id);
}
