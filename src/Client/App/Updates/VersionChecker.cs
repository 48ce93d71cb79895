using System.Collections;
using System.Globalization;

namespace ClientOnly.App;

/// <summary>
/// Brings the content up to date before the game starts: it asks the content server for its version, fetches what differs, and
/// asks the player where it can't go on alone.
/// </summary>
public sealed class VersionChecker : Component
{
    public const string SceneName = "VersionChecker";

    private const int MaxTryTimes = 3;
    private const ulong LeastFreeSpace = 10 << 20;
    private const float SpaceFactor = 1.5f, Megabyte = 1024f * 1024f;

    /// <summary>Modules that are in use can't be changed a second time.</summary>
    private static bool _gameEntryEntered;

    [Stored] private MessageBox? _messageBox;
    [Stored] private UpdatePanel? _updatePanel;

    private readonly VersionData _versionInPackage = new();
    private readonly Manifest _manifestInPackage = new();
    private VersionDataDownloader? _versionDataDownloader;
    private VersionData? _remoteVersionData;
    private Downloader? _downloader;
    private Action? _releaseOldContent;
    private readonly RetryPause _retryPause = new();
    private int _tryTimes;
    private bool _needsRestart, _wantsNewProgram;
    private ulong _bytesWithRoom;

    protected override void OnStarted()
    {
        _updatePanel!.UpdateProgress(0, 1);
        CrossPlatformAPI.RegisterSDKInit(() => StartRoutine(PatchThenLoadVersionInfo()));
    }

    protected override void OnDestroyed()
    {
        _versionDataDownloader?.Stop();
        _downloader?.Stop();
        _releaseOldContent?.Invoke();
    }

    private IEnumerator PatchThenLoadVersionInfo()
    {
        TrackEvent.StartGame(-1);
        Task<bool> patching = EntryLoader.LoadEntry((share, bytes) => _updatePanel!.UpdateProgress((ulong)(bytes * share), (ulong)bytes), () =>
        {
            ApkPatcher.ClearPatch();
            _messageBox!.ShowTips($"{VersionCheckerText.DllLoadError}\n{VersionCheckerText.NeedRestart}", VersionCheckerText.Yes, CrossPlatformAPI.RestartApp);
        });
        yield return patching;
        if (patching.Exception is { } error)
        {
            // Whatever is wrong with a patch, the game starts without it.
            Log.Error("VersionChecker:CheckPatchThenLoadVersionInfo: " + error.InnerException!.Message);
            ApkPatcher.ClearPatch();
            TrackEvent.DownloadResError("VersionChecker:patch failed", error.InnerException.Message);
            CrossPlatformAPI.CallFunWithArg("showFixDialog", "");
        }
        else if (patching.Result)
        {
            _messageBox!.ShowTips(VersionCheckerText.NeedRestart, VersionCheckerText.Yes, CrossPlatformAPI.RestartApp);
            yield break;
        }
        LoadVersionInfo();
    }

    private void LoadVersionInfo()
    {
        TrackEvent.StartGame(-2);
        if (!CheckFreeSpace(LeastFreeSpace))
            return;
        // Plain files have no version: whatever the server has is newer.
        if (!_versionInPackage.ParseFromResourceFolder())
            _versionInPackage.ParseWithXml("<data version=\"0.0.0\" />");
        _manifestInPackage.ParseWithFile(Path.Combine(AppPaths.Content, Manifest.FileName));
        _versionDataDownloader = new(BuildConfig.WritablePath + VersionData.FileName + ".temp", _versionInPackage, VersionDataDone);
        StartOver();
    }

    private bool CheckFreeSpace(ulong bytes)
    {
        long needed = (long)(bytes * SpaceFactor), free = CrossPlatformAPI.GetFreeSpace();
        if (free >= needed)
            return true;
        Stop(string.Format(CultureInfo.InvariantCulture, VersionCheckerText.DiskFullWithSize, (needed - free) / Megabyte));
        return false;
    }

    /// <summary>Not looked at again for a download that broke off: what has arrived of it takes room itself. A newer version may be larger.</summary>
    private bool HasRoomFor(ulong bytes)
    {
        if (bytes > _bytesWithRoom && !CheckFreeSpace(bytes))
            return false;
        _bytesWithRoom = Math.Max(bytes, _bytesWithRoom);
        return true;
    }

    private void VersionDataDone(DownloadError error, VersionData? remote)
    {
        if (remote == null)
        {
            Fail(error);
            return;
        }
        _remoteVersionData = remote;
        if (remote.Notice.Length > 0)
        {
            Stop(remote.Notice);
            return;
        }
        try
        {
            _downloader = new(_versionInPackage, remote, _manifestInPackage);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Log.Error("The downloaded version can't be read: " + problem.Message);
            Fail(WebRequestEx.KindOf(SafeFile.ReasonOf(problem)));
            return;
        }
        _updatePanel!.UpdateVersionInfo(_downloader.LocalVersion.Version, remote.Version);
        if (_downloader.IsProgramNewEnough)
            _downloader.CheckSubVersion(CheckSubVersionDone);
        else
            AskForNewProgram(remote);
    }

    private void AskForNewProgram(VersionData remote)
    {
        if (_downloader!.IsPackageAlreadyDownloaded)
        {
            InstallApp();
            return;
        }
        if (!HasRoomFor(remote.PackageSize))
            return;
        if (_wantsNewProgram)
        {
            GetNewProgram(remote);
            return;
        }
        Utils.CopyToClipboard(_downloader.PackageAddress);
        string question = string.Format(CultureInfo.InvariantCulture, VersionCheckerText.TipsMainVersion, remote.PackageSize / Megabyte);
        _messageBox!.ShowTips(question, VersionCheckerText.Yes, () => GetNewProgram(remote), VersionCheckerText.No, Platform.Window.Close);
    }

    private void GetNewProgram(VersionData remote)
    {
        _wantsNewProgram = true;
        switch (remote.DownLoadType)
        {
            case VersionData.DownLoadTypeEnum.Download when remote.PackageHash.Length > 0:
                DownloadNewProgram();
                break;
            case VersionData.DownLoadTypeEnum.OpenUrl:
                Device.OpenAddress(_downloader!.PackageAddress);
                Platform.Window.Close();
                break;
            case VersionData.DownLoadTypeEnum.NativeDownload:
                CrossPlatformAPI.Download(_downloader!.PackageAddress);
                _messageBox!.ShowTips(VersionCheckerText.TipsOpenNotification, VersionCheckerText.BackgroundDownload, Platform.Window.Close);
                break;
            default:
                _messageBox!.ShowTips(VersionCheckerText.TipsInstall, VersionCheckerText.Yes, Platform.Window.Close);
                break;
        }
    }

    private void DownloadNewProgram() => _downloader!.DownloadMainVersion(error =>
    {
        if (error == DownloadError.None)
            InstallApp();
        else
            Fail(error);
    }, _updatePanel!.UpdateProgress);

    /// <summary>This program has nothing left to do then.</summary>
    private void InstallApp()
    {
        CrossPlatformAPI.InstallApp(_downloader!.PackagePath);
        string advice = string.Format(CultureInfo.InvariantCulture, VersionCheckerText.TipsUnpack, _downloader.PackagePath);
        _messageBox!.ShowTips(advice, VersionCheckerText.Yes, Platform.Window.Close);
    }

    private void CheckSubVersionDone(DownloadError error, ulong bytes)
    {
        if (error != DownloadError.None)
            Fail(error);
        else if (bytes == 0)
            EnterGame();
        else if (HasRoomFor(bytes))
            Download(bytes);
    }

    private void Download(ulong bytes)
    {
        _updatePanel!.UpdateProgress(0, bytes);
        _downloader!.DownloadSubVersion(error =>
        {
            if (error != DownloadError.None)
                Fail(error);
            else
                EnterGame();
        }, _updatePanel.UpdateProgress);
    }

    /// <summary>A few times without a word, then the player is asked.</summary>
    private void Fail(DownloadError error)
    {
        if (error is not (DownloadError.DiskFull or DownloadError.ReadOnly) && Device.NetworkReachable && _tryTimes < MaxTryTimes)
        {
            _tryTimes++;
            CallLater(_retryPause.Next(), StartOver);
            return;
        }
        _tryTimes = 0;
        _retryPause.Reset();
        string question = error switch
        {
            DownloadError.DiskFull => VersionCheckerText.DiskFull,
            DownloadError.ReadOnly => string.Format(CultureInfo.InvariantCulture, VersionCheckerText.TipsReadOnly, BuildConfig.WritableRoot),
            _ when !Device.NetworkReachable => VersionCheckerText.TipsNet,
            DownloadError.Incomplete => VersionCheckerText.TipsIncomplete,
            _ => VersionCheckerText.TipsFail,
        };
        _messageBox!.ShowTips(question, VersionCheckerText.Retry, StartOver, VersionCheckerText.No, Platform.Window.Close);
    }

    /// <summary>
    /// From the version file on, whatever has failed: if the server has a newer version by now, its files no longer fit the old
    /// one's list. Nothing that has arrived is fetched again.
    /// </summary>
    private void StartOver()
    {
        _downloader?.Stop();
        _downloader = null;
        _updatePanel!.UpdateProgress(0, 1);
        _versionDataDownloader!.Start();
    }

    private void EnterGame()
    {
        VersionData.Remote = _remoteVersionData;
        VersionData.Current = _downloader!.LocalVersion.CompareVersion(_remoteVersionData!) > 0 ? _downloader.LocalVersion : _remoteVersionData;
        _updatePanel!.UpdateVersionInfo(VersionData.Current!.Version, _remoteVersionData!.Version);
        _updatePanel.UpdateProgress(1, 1);
        _needsRestart |= _downloader.NeedRestart;
        if (_gameEntryEntered && _needsRestart)
        {
            _messageBox!.ShowTips(VersionCheckerText.NeedRestart, VersionCheckerText.Yes, CrossPlatformAPI.RestartApp);
            return;
        }
        Manifest manifest = _downloader.GetManifest();
        AssetsFactory.Manifest = manifest.Assets.Count > 0 ? manifest : null; // else the program's plain files are the newest
        if (MicroClient.Instance.Init(VersionData.Current, manifest) &&
            !CheckFreeSpace(MicroClient.Instance.BytesTotal - MicroClient.Instance.BytesLoaded))
        {
            return;
        }
        AssetsFactory.Instance.LoadDefaultAssetsAsync(isFailed =>
        {
            if (isFailed)
                Fail(DownloadError.Unknow);
            else
                StartRoutine(LoadCode());
        });
    }

    private IEnumerator LoadCode()
    {
        if (!_gameEntryEntered && AssetsFactory.Manifest is { } manifest && manifest.Assets.TryGetValue(PackedFiles.Code, out Manifest.AssetData? code))
        {
            yield return AssetBundleLoader.Load(manifest, PackedFiles.Code, new BundleInfo(), isChecked: true);
            try
            {
                byte[] bundle = File.ReadAllBytes(PackedFiles.GetFilePath(manifest, PackedFiles.Code));
                new HotUpdateLoader(new RuntimeModules()).LoadUpdatedAssemblies(bundle, code);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException)
            {
                Log.Error("Failed to load code: " + error.Message);
                TrackEvent.DownloadResError("", "Failed to load code: " + error.Message);
                _messageBox!.ShowTips($"{VersionCheckerText.DllLoadError}\n{error.Message}", VersionCheckerText.Yes, StartOver);
                yield break;
            }
        }
        _gameEntryEntered = true;
        Preferences.SetString("Version", _remoteVersionData!.Version ?? "");
        _releaseOldContent = Content.SetAside();
        Launcher.EnterGame();
        TrackEvent.StartGame(-3);
    }

    /// <summary>Nothing but leaving is left.</summary>
    private void Stop(string reason) => _messageBox!.ShowTips(reason, VersionCheckerText.No, Platform.Window.Close);
}
