namespace Korvo.PlatformEventService;

using Korvo.Core;
using Korvo.Game.InGameEvents;
using Korvo.Logging;
using Korvo.Net;

/// <summary>
/// The banners of the web platform that are live now. What a banner needs is downloaded once and kept on the device.
/// </summary>
public sealed class PlatformEventController : IDisposable
{
    readonly HostController _hostController;

    /// <summary>All that are whole on this device, listed or not.</summary>
    readonly Dictionary<string, PlatformInGameEvent> _eventResourcesCacheMap = [];

    /// <summary>What the server has listed last.</summary>
    readonly HashSet<string> _listed = [];

    /// <summary>What of the list is on its way.</summary>
    readonly HashSet<string> _inFlight = [];

    bool _isDisposed;

    public PlatformEventController(HostController hostController)
    {
        _hostController = hostController;
        PlatformEventCache.LoadAll(banners =>
        {
            foreach (var banner in banners)
                _eventResourcesCacheMap.TryAdd(banner.EventId, banner);
        });
    }

    /// <summary>With the banners that the server no longer lists.</summary>
    public event Action<List<PlatformInGameEvent>> OnEventsEnded;

    public SpecialReactiveProperty<List<PlatformInGameEvent>> CurrentEvents { get; } = new([]);

    public void Dispose() => _isDisposed = true;

    /// <param name="records">All banners that are to be shown, by the server's word.</param>
    public void UpdateEvents(List<InGameEventDto> records)
    {
        _listed.Clear();
        _listed.UnionWith(records.Select(record => record.EventId));
        var kept = CurrentEvents.Value.FindAll(banner => _listed.Contains(banner.EventId));
        var ended = CurrentEvents.Value.Except(kept).ToList();
        // One that comes round again has another end now.
        kept.ForEach(banner => banner.AddServerData(records.Find(record => record.EventId == banner.EventId)));
        CurrentEvents.Value = kept;
        OnEventsEnded?.Invoke(ended);
        foreach (var record in records)
            if (!CurrentEvents.Value.Exists(banner => banner.EventId == record.EventId))
                Add(record);
    }

    /// <summary>Takes away a banner whose time has run out. Whoever hears of that makes the list anew.</summary>
    public void End(PlatformInGameEvent ended) =>
        CurrentEvents.Value.RemoveAll(banner => banner.EventId == ended.EventId);

    void Add(InGameEventDto record)
    {
        if (_eventResourcesCacheMap.TryGetValue(record.EventId ?? "", out var known))
        {
            Log("EVENT INITED FROM LOCALE CACHE: " + record.EventId);
            GoLive(known, record);
            return;
        }
        if (
            !EventManifestDTO.IsPlain(record.EventId)
            || ContentHost() is not { } host
            || !_inFlight.Add(record.EventId)
        )
            return;
        new PlatformEventResourcesRequest(host, record, Received).Start();

        void Received(string manifest, PlatformInGameEvent banner)
        {
            if (_isDisposed)
                return;
            if (banner == null)
                _inFlight.Remove(record.EventId);
            else
                PlatformEventCache.Save(manifest, banner, isSaved => Saved(banner, isSaved));
        }

        void Saved(PlatformInGameEvent banner, bool isSaved)
        {
            _inFlight.Remove(record.EventId);
            if (!isSaved || _isDisposed)
                return;
            _eventResourcesCacheMap.TryAdd(banner.EventId, banner);
            // The server may have taken the event off its list while the banner was on its way.
            if (_listed.Contains(record.EventId))
                GoLive(banner, record);
        }
    }

    void GoLive(PlatformInGameEvent banner, InGameEventDto record)
    {
        banner.AddServerData(record);
        CurrentEvents.Value.Add(banner);
        CurrentEvents.RaiseEvent();
    }

    /// <summary>Scheme, host and port, whatever path follows.</summary>
    string ContentHost()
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
