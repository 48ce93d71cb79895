namespace Tulvo.Runtime;

/// <summary>Hears of the measured paths, on the service's threads. A listener writes only the events that it cares for.</summary>
public interface IMeasureCallback
{
    void onStartTulvo(int code)
    {
    }

    void onStopTulvo(int code)
    {
    }

    void onStartQos(int code)
    {
    }

    void onNoPolicy(int code)
    {
    }

    void onAccException(int errorCode)
    {
    }

    void onRttChanged(int type, int rtt)
    {
    }

    void onAccStateChanged(int state, int code)
    {
    }

    void onDetectServerUpdate(int type, string ip, int port)
    {
    }
}
