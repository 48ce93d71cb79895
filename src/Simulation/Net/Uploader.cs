namespace CSCommon.Network;

/// <summary>Posts a form in the background, twice at most.</summary>
public static class Uploader
{
    /// <summary>Calls back once: with nothing when it arrived, else with the status code or the error.</summary>
    public static void Upload(string url, Action<WebRequest> fillForm, Action<string?>? callback)
    {
        WebRequest Make()
        {
            var request = new WebRequest(url, "POST");
            fillForm(request);
            return request;
        }
        WebRetry.Send(Make, (_, error) => callback?.Invoke(error));
    }
}
