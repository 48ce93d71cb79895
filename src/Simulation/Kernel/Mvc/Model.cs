namespace MVC.Core;

/// <summary>The logic modules, by class name and in the order of their registration.</summary>
public sealed class Model
{
    private readonly List<Proxy> _proxyList = [];
    private readonly Dictionary<string, Proxy> _proxyDic = [];

    /// <summary>False for a class that is there already: the first module stays.</summary>
    public bool RegisterProxy(Proxy proxy)
    {
        if (!_proxyDic.TryAdd(proxy.Name, proxy))
            return false;
        _proxyList.Add(proxy);
        return true;
    }

    public Proxy? RetrieveProxy(Type type) => _proxyDic.GetValueOrDefault(type.Name);

    public bool UnregisterProxy(string name)
    {
        if (!_proxyDic.Remove(name, out Proxy? proxy))
            return false;
        _proxyList.Remove(proxy);
        return true;
    }

    public void Start()
    {
        foreach (Proxy proxy in _proxyList)
            proxy.Start();
    }
}
