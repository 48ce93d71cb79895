namespace Tulvo.Runtime;

/// <summary>A desktop: there is no such service, and every call says so.</summary>
public sealed class NoTulvoService : ITulvoService
{
    public bool IsAvailable => false;

    public bool IsVpnConnected => false;

    public void Init(string deviceId, string dataKey, bool debug)
    {
    }

    public void Register(IApiCallback answer, bool isActivateCellular, int mode, IRegisterCallback registerCallback) => Refuse(answer);
    public void StartAcc(IApiCallback answer, string config) => Refuse(answer);
    public void StopAcc(IApiCallback answer) => Refuse(answer);
    public void StartMeasure(IApiCallback answer, string config) => Refuse(answer);
    public void StopMeasure(IApiCallback answer) => Refuse(answer);
    public void RegisterAccCallback(IApiCallback answer, IAccCallback callback) => Refuse(answer);
    public void UnregisterAccCallback(IApiCallback answer, int id) => Refuse(answer);
    public void RegisterMeasureCallback(IApiCallback answer, IMeasureCallback callback) => Refuse(answer);
    public void UnregisterMeasureCallback(IApiCallback answer, int id) => Refuse(answer);

    private static void Refuse(IApiCallback answer) => answer.OnError("", "there is no acceleration service on this machine", "");
}
