namespace Korvo.PlatformEventService;

using Korvo.Core;
using Korvo.Game.InGameEvents;
using Korvo.Logging;
using Korvo.Net;

/// <summary>The current banners of the web platform. Their files are downloaded once and kept on the device.</summary>
public sealed class PlatformEventController : IDisposable
{
    readonly HostController _hostController;

    /// <summary>
    /// All complete banners on this device, by the id in their manifests. The server's list must contain the same id.
    /// Otherwise, the banner is downloaded again for each list.
    /// </summary>
    readonly Dictionary<string, PlatformInGameEvent> _eventResourcesCacheMap = [];

    /// <summary>The server's last list.</summary>
    List<InGameEventDto> _listedRecords = [];

    /// <summary>The ids of the banners that are being downloaded.</summary>
    readonly HashSet<string> _downloadingIds = [];

    bool _isDisposed;

    public PlatformEventController(HostController hostController)
    {
        _hostController = hostController;

        // If the server's first list arrives earlier, its banners are downloaded again.
        PlatformEventCache.LoadAll(banners =>
        {
            foreach (var banner in banners)
                _eventResourcesCacheMap.TryAdd(banner.EventId, banner);
        });
    }

    /// <summary>Raised with the banners that the server no longer lists. Nothing uses it yet.</summary>
    public event Action<List<PlatformInGameEvent>> OnEventsEnded;

    public SpecialReactiveProperty<List<PlatformInGameEvent>> CurrentEvents { get; } = new([]);

    public void Dispose() => _isDisposed = true;

    /// <param name="records">The server's list of all current banners.</param>
    public void UpdateEvents(List<InGameEventDto> records)
    {
        _listedRecords = records; // Stored for the downloads that end later.

        var kept = CurrentEvents.Value.FindAll(banner => FindRecord(banner.EventId) != null);
        var ended = CurrentEvents.Value.Except(kept).ToList();

        // Updates the records, because a banner that has started again has a new end.
        kept.ForEach(banner => banner.AddServerData(FindRecord(banner.EventId)));
        CurrentEvents.Value = kept;
        OnEventsEnded?.Invoke(ended);

        foreach (var record in records)
        {
            if (!CurrentEvents.Value.Exists(banner => banner.EventId == record.EventId))
                Add(record);
        }
    }

    /// <summary>Removes a banner that has ended. The caller must then update the list of events.</summary>
    public void End(PlatformInGameEvent ended) =>
        CurrentEvents.Value.RemoveAll(banner => banner.EventId == ended.EventId);

    void Add(InGameEventDto record)
    {
        if (_eventResourcesCacheMap.TryGetValue(record.EventId ?? "", out var known))
        {
            Log("EVENT INITED FROM LOCALE CACHE: " + record.EventId);
            ShowBanner(known, record);
            return;
        }

        string host = GetContentHost();
        if (host == null || !EventManifestDTO.IsSafeFileName(record.EventId))
            return;

        bool isNew = _downloadingIds.Add(record.EventId);
        if (isNew)
            new PlatformEventResourcesRequest(host, record, OnDownloaded).Start();

        void OnDownloaded(string manifest, PlatformInGameEvent banner)
        {
            if (_isDisposed)
                return;
            if (banner == null)
                _downloadingIds.Remove(record.EventId);
            else
                PlatformEventCache.Save(manifest, banner, isSaved => OnSaved(banner, isSaved));
        }

        void OnSaved(PlatformInGameEvent banner, bool isSaved)
        {
            _downloadingIds.Remove(record.EventId);
            if (!isSaved || _isDisposed)
                return; // If the banner could not be saved, the next list starts another download.

            _eventResourcesCacheMap.TryAdd(banner.EventId, banner);
            // During the download, the server may have removed the banner from its list, or changed its end.
            if (FindRecord(record.EventId) is { } currentRecord)
                ShowBanner(banner, currentRecord);
        }
    }

    InGameEventDto FindRecord(string eventId) => _listedRecords.Find(record => record.EventId == eventId);

    void ShowBanner(PlatformInGameEvent banner, InGameEventDto record)
    {
        // The stored copy may have been loaded and shown while the banner was being downloaded.
        CurrentEvents.Value.RemoveAll(shown => shown.EventId == banner.EventId);

        banner.AddServerData(record);
        CurrentEvents.Value.Add(banner);
        CurrentEvents.RaiseEvent();
    }

    /// <summary>Returns the scheme, host and port of the content host, or null if the server has named none.</summary>
    string GetContentHost()
    {
        string address = _hostController.CurrentConnectData?.Host?.CDN;
        if (string.IsNullOrEmpty(address))
            return null;
        if (!address.Contains("://"))
            address = "https://" + address;
        return Uri.TryCreate(address, UriKind.Absolute, out var host) ? host.GetLeftPart(UriPartial.Authority) : null;
    }

    static void Log(string message) => VantorLog.Log(LogCategory.RESOURCE_SYSTEM, message);
}
