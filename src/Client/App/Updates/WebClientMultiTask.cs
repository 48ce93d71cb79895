namespace Assets.Scripts.Downloader;

/// <summary>Several downloads at once, each with an object of its owner's. There are as many requests as were ever needed together.</summary>
public sealed class WebClientMultiTask : IDisposable
{
    private const int Timeout = 5;

    private readonly List<TaskClass> _pool = [];

    public WebClientMultiTask(int taskCount)
    {
        for (int i = 0; i < taskCount; i++)
            CreateTask();
    }

    public event Action<object, string?>? DownloadFileCompleted;

    /// <summary>Bytes of all downloads that are on their way.</summary>
    public event Action<object, ulong>? DownloadProgressChanged;

    public void DownloadFileAsync(string address, string fileName, object userData, Func<string, bool>? isSound, long most)
    {
        TaskClass task = _pool.Find(static task => !task.WebClient.IsBusy) ?? CreateTask();
        task.UserData = userData;
        task.WebClient.DownloadFileAsync(address, fileName, isSound, most);
    }

    public void CancelAsync()
    {
        foreach (TaskClass task in _pool)
        {
            if (task.WebClient.Alive())
                task.WebClient.Abort();
        }
    }

    public void Dispose()
    {
        foreach (TaskClass task in _pool)
            WebRequestEx.Destroy(task.WebClient);
    }

    private TaskClass CreateTask()
    {
        var task = new TaskClass(WebRequestEx.Create(Timeout));
        task.WebClient.DownloadFileCompleted += (_, error) => DownloadFileCompleted?.Invoke(task.UserData!, error);
        task.WebClient.DownloadProgressChanged += (_, _, _) => DownloadProgressChanged?.Invoke(task.UserData!, BytesReceived());
        _pool.Add(task);
        return task;
    }

    private ulong BytesReceived()
    {
        ulong sum = 0;
        foreach (TaskClass task in _pool)
            sum += task.WebClient.IsBusy ? task.WebClient.BytesReceived : 0;
        return sum;
    }

    private sealed class TaskClass(WebRequestEx webClient)
    {
        public readonly WebRequestEx WebClient = webClient;
        public object? UserData;
    }
}
