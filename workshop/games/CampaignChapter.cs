/*
 * Grants campaign missions as items, the first five in the middle game and the whole list in the
 * late game.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

sealed class CampaignChapter : IChapter
{
    public void Middle(Turn turn) => turn.Grant(Missions(turn).Take(5));
    public void Late(Turn turn) => turn.Grant(Missions(turn));

    /// <summary>
    /// Take(5) depends on this order: regions as configured, then campaigns by SortOrder, then
    /// missions as listed.
    /// </summary>
    static IEnumerable<ShortItemDto> Missions(Turn turn) =>
        from region in turn.Config.MapRegions
        from campaign in region.Campaign.OrderBy(campaign => campaign.SortOrder)
        from mission in campaign.MissionInfos
        select ItemType.MISSION.Of(mission.Id);
}
