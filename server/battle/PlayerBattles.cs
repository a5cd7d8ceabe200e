namespace Korvo.LocalServer;

/// <summary>Starts battles between two players, for the ladder and between friends.</summary>
static class PlayerBattles
{
    public static BattlePlan StartBattleAgainst(this Turn turn, Turn rival, BattleType type, string id)
    {
        var plan = turn.Content.CreateBattlePlan(type, turn.CreateParty(), rival.CreateParty(), id, turn.Random.Next());
        turn.StartBattle(plan);
        // Bots place their heroes immediately, before the client covers the opponent's side of the grid with fog.
        foreach (int player in plan.Parties.Select(party => party.Player).Where(turn.Server.Accounts.IsBot))
        {
            var battles = turn.Server.Battles;
            turn.Transaction.RunAfterCommit(() =>
                battles.FindBattle(player)?.Execute(player, (battle, side) => battle.PlaceAutomatically(side))
            );
        }
        return plan;
    }
}
