namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// The player has seen the news of all events. In the late game, he has also won the first battles of the fair.
/// </summary>
sealed class EventSeeder : ISeeder
{
    public int Order => 70;

    public void SeedMiddleGame(Turn turn) =>
        turn.Account.Shop.KnownEvents.AddRange(turn.Content.Tables.Shop.Events.Select(shown => shown.Id));

    public void SeedLateGame(Turn turn)
    {
        SeedMiddleGame(turn);
        turn.UpdateEventRegions();
        turn.Grant(Enumerable.Range(1, 5).Select(battle => ItemType.MISSION.Of($"fair_{battle}")));
    }
}
