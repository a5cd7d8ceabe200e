/*
 * Keeps the produced amounts in the player's buildings current on the client, and sends the
 * request to collect them. Initialize subscribes to clicks and clock updates, converts the stored
 * server times to local time, and only then starts the one-second timer that recomputes the
 * counts. A clock update changes only the timestamps, so the counts follow with the next tick.
 * Dispose ends both subscriptions and the timer.
 */
namespace Korvo.Game.Controllers;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Updates the resources in the buildings every second, and collects them.</summary>
public sealed class ExtractedResourceController(
    RemoteCommunication remoteCommunication,
    Player player,
    UIMessenger uiMessenger,
    GameMessenger gameMessenger
) : IInitializable, IDisposable
{
    IDisposable _interval;

    public void Initialize()
    {
        uiMessenger.Subscribe(EXTRACTED_RESOURCE_CLICK, ClickOnResource);
        gameMessenger.Subscribe<ServerTimeUpdate>(OnServerTimeUpdated);
        UpdateTimestamps(); // The clocks may have been compared while the player was not in the town.
        ProcessExtractedResourcesData();
    }

    public void Dispose()
    {
        uiMessenger.Unsubscribe(EXTRACTED_RESOURCE_CLICK, ClickOnResource);
        gameMessenger.Unsubscribe<ServerTimeUpdate>(OnServerTimeUpdated);
        _interval?.Dispose();
    }

    /// <summary>Updates the resources every second from now on.</summary>
    public void ProcessExtractedResourcesData()
    {
        // A repeated call replaces the timer. Otherwise two would run, and Dispose would stop only
        // the newer one.
        _interval?.Dispose();
        _interval = Clock.Every(1, UpdateResources, unscaled: true);
    }

    /// <summary>
    /// Each count is recomputed from the server's count and the elapsed time, not incremented, so a
    /// late or missed tick loses no production.
    /// </summary>
    public void UpdateResources()
    {
        foreach (var house in player.Houses.AllHouses)
        foreach (var resource in house.ExtractedResources)
            resource.UpdateCount();
    }

    /// <param name="callback">Called with the reply, also after a refusal.</param>
    public void CollectResourcesRequest(string houseType, string resourceId, Action<RemoteModel> callback) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.house_collect_res,
            new ExtractedResourcesCollectRequestModel { HouseType = houseType, ResourceId = resourceId },
            reply =>
            {
                Error.ShowRefusal(reply, LogCategory.UI);
                callback?.Invoke(reply);
            }
        );

    void ClickOnResource(UIMessage message)
    {
        // The click must carry exactly two parameters, the house type and then the resource id.
        // Any other message is ignored.
        if (message.Parameters is not [var houseType, var resourceId])
            return;
        VantorLog.Log(LogCategory.RESOURCE_SYSTEM, $"{message.MessageName} {houseType} {resourceId}");
        CollectResourcesRequest(houseType, resourceId, callback: null);
    }

    void OnServerTimeUpdated(ServerTimeUpdate signal)
    {
        try
        {
            UpdateTimestamps();
        }
        catch (Exception e) // It would keep the signal from the other handlers.
        {
            VantorLog.LogError(LogCategory.REMOTE, $"Extracted resource controller time update exception: {e}");
        }
    }

    void UpdateTimestamps()
    {
        foreach (var house in player.Houses.AllHouses)
        foreach (var resource in house.ExtractedResources)
            resource.UpdateTimestamp();
    }
}
