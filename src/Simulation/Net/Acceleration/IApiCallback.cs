namespace Tulvo.Runtime;

/// <summary>Takes the answer to one call.</summary>
public interface IApiCallback
{
    void OnSuccess(string jsonData);

    void OnError(string code, string message, string stack);
}
