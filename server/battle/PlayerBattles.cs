namespace Korvo.LocalServer;

/// <summary>Starts battles between two players, for the ladder and between friends.</summary>
static class PlayerBattles
{
    public static BattlePlan StartBattleAgainst(this Turn turn, Turn rival, BattleType type, string id)
    {
        var plan = turn.Content.CreateBattlePlan(type, turn.CreateParty(), rival.CreateParty(), id, turn.Random.Next());
        turn.StartBattle(plan);

        // Bots place their heroes immediately, before the client covers the opponent's side of the grid with fog.
        var battles = turn.Server.Battles; // the turn cannot be used after the commit
        foreach (int bot in plan.Parties.Select(party => party.Player).Where(turn.Server.Accounts.IsBot))
            turn.Transaction.RunAfterCommit(() =>
                battles.FindCurrentBattle(bot)?.Execute(bot, (battle, side) => battle.PlaceAutomatically(side))
            );
        return plan;
    }
}
