namespace Korvo.LocalServer;

/// <summary>
/// Keeps a battle as its player leaves it, because the server may end with the game. He finds it so when he comes back:
/// whoever closes the game in a fight that goes badly still has that fight before him.
/// </summary>
static class UnfinishedBattles
{
    [EventHandler]
    static void Keep(Turn turn, PlayerLeft departed)
    {
        var stake = turn.Account.Stake;
        if (turn.Server.Battles.Of(turn.Player) is { } running && running.Plan.Id == stake.BattleId)
            stake.Left = running.With(turn.Player, (battle, side) => Recording.Of(turn, battle, side));
    }

    /// <summary>
    /// Goes on with the battle that was running when the server ended. It is lost if simulator or tables have changed, if
    /// another player fought in it, or if the neighbour who did is in another battle by now.
    /// </summary>
    public static void TakeUpBattle(this Turn turn)
    {
        var left = turn.Account.Stake.Left;
        turn.Account.Stake.Left = null;
        if (
            left == null
            || turn.Server.Battles.Of(turn.Player) != null
            || left.Rules != Recording.RulesOf(turn.Content)
        )
            return;
        var battle = left.Resume(turn.Content);
        var others = battle.Plan.Parties.Select(party => party.Player).Where(player => player != turn.Player);
        if (others.All(other => turn.Server.Accounts.IsBot(other) && turn.Server.Battles.Of(other) == null))
            turn.Server.Battles.Add(new(battle, turn.Now));
    }
}
