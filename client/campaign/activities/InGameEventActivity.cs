namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.InGameEvents;
using Korvo.Settings.Content;

/// <summary>The card of a timed event that has a region of the map to itself.</summary>
public sealed class InGameEventActivity(InGameEventDto record, CampaignStorage campaignStorage, SpecialReactiveProperty<ClientConfigs> clientConfigs)
    : Activity, ICampagnActivity
{
    public override int SortOrder => 40;
    public override string ActivityNameLocal => Localization.Text(Look?.ActivityName);
    public override string Image => Look?.ActivityImage?.RuntimeKey;
    public override ContentReference Parallax => Look?.ActivityParallax;
    public string EventId => record.EventId;
    public string ChapterName => campaignStorage.FindRegion(record.MapRegionId)?.CurrentCampaign?.Name ?? "";

    InGameEventConfig Look => clientConfigs.Value.InGameEventsConfig is var looks
        && (looks.TryGetEventConfig(record.VisualId, out var look) || looks.TryGetEventConfig("default", out look)) ? look : null;

    public string GetRegionName() => record.MapRegionId;
    public string GetLastMissionId() => "";

    public sealed class Factory : Factory<InGameEventDto, InGameEventActivity>;
}
