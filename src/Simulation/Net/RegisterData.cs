namespace CSCommon.Network;

/// <summary>The handlers of one message id.</summary>
public sealed class RegisterData
{
    public Action<IMessage>? CallbackWithProtoBuff;
    public MessageParser? MessageParser;
    public Action<byte[]>? CallbackWithByteArray;

    /// <summary>The scripts' handler; it sees the same bytes.</summary>
    public Action<byte[]>? CallbackWithByteArrayLua;

    public bool IsEmpty => CallbackWithProtoBuff == null && CallbackWithByteArray == null && CallbackWithByteArrayLua == null;

    public IMessage? Deserialize(byte[] bytes) => MessageParser?.ParseFrom(bytes);
}
