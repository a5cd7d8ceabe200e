namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.InGameEvents;

/// <summary>The card of a timed event that has its own region on the map.</summary>
public sealed class InGameEventActivity(ClientInGameEvent shown, CampaignStorage campaignStorage)
    : Activity,
        ICampagnActivity
{
    public override int SortOrder => 40;
    public override string ActivityNameLocal => Localization.Text(shown.EventConfig.ActivityName);
    public override string Image => shown.ActivityImage;

    [Unused]
    public override ContentReference Parallax => shown.ActivityParallax;

    /// <summary>
    /// The event of this card, as a list. The UI element for events and their remaining time needs a list.
    /// </summary>
    public List<ClientInGameEvent> Events => [shown];
    public string EventId => shown.EventId;
    public string ChapterName => campaignStorage.FindRegion(shown.MapRegionId)?.CurrentCampaign?.Name ?? "";

    /// <summary>
    /// All event objects are created again after each change, and only the latest ones have the right times.
    /// </summary>
    public void SetEvent(ClientInGameEvent latest) => shown = latest;

    public string GetRegionName() => shown.MapRegionId;

    public string GetLastMissionId() => "";

    public sealed class Factory : Factory<ClientInGameEvent, InGameEventActivity>;
}
