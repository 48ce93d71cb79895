namespace CSCommon.Network;

/// <summary>One received message that waits for the main thread.</summary>
public sealed class MessageData
{
    public ISocketChannel? Socket;
    public ushort MsgType;
    public Action<IMessage>? CallbackWithProtoBuff;
    public Action<byte[]>? CallbackWithByteArray;
    public Action<byte[]>? CallbackWithByteArrayLua;
    public IMessage? ProtoBufData;
    public byte[]? ByteArray;

    public bool HasCallback => CallbackWithProtoBuff != null || CallbackWithByteArray != null || CallbackWithByteArrayLua != null;

    /// <summary>The bytes go back to their pool afterwards: a handler that keeps them copies them.</summary>
    public void DispatchMessage()
    {
        try
        {
            CallbackWithProtoBuff?.Invoke(ProtoBufData!);
        }
        catch (Exception e)
        {
            Log.Error($"MessageData:DispatchMessage:CS {MsgType}exception: {e}");
        }
        try
        {
            CallbackWithByteArray?.Invoke(ByteArray!);
            CallbackWithByteArrayLua?.Invoke(ByteArray!);
        }
        catch (Exception e)
        {
            Log.Error($"MessageData:DispatchMessage:Lua {MsgType}exception: {e}");
        }
        ProtoBufData = null;
        BytesPool.Instance.Recycle(ByteArray!);
        ByteArray = null;
    }
}
