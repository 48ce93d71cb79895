namespace CSCommon.Network;

/// <summary>One way to the battle server; the scripts read these.</summary>
public sealed class HostData
{
    public string Address = "";

    /// <summary>Empty until the name is found.</summary>
    public string Ip = "";

    public int Port;
    public int LocalPort;

    /// <summary>Milliseconds there and back; the largest number without an answer.</summary>
    public int Ping = int.MaxValue;

    public bool IsSelected;
    public bool Success;

    public HostData Clone() => (HostData)MemberwiseClone();
}
