/*
 * Leaves the middle game alone and, for the late game, follows the events before granting two
 * missions of the fair.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>The player has been to the fair.</summary>
sealed class EventChapter : IChapter
{
    public int Order => 70;

    public void Middle(Turn turn) { }

    public void Late(Turn turn)
    {
        turn.FollowEvents();
        turn.Grant(ItemType.MISSION.Of("fair_1"), ItemType.MISSION.Of("fair_2"));
    }
}
