namespace Korvo.LocalServer;

/// <summary>Starts battles between two players, for the ladder and between friends.</summary>
static class PlayerBattles
{
    /// <param name="price">What the player of this turn has paid.</param>
    public static BattlePlan BeginBattleAgainst(
        this Turn turn,
        Turn rival,
        BattleType type,
        string id,
        List<ShortItemDto>? price = null
    )
    {
        var plan = turn.Content.PlanOf(type, turn.PartyOf(), rival.PartyOf(), id, turn.Random.Next());
        turn.BeginBattle(plan, price);
        // Bots place their heroes immediately, before the client covers the opponent's side of the grid with fog.
        foreach (int player in plan.Parties.Select(party => party.Player).Where(turn.Server.Accounts.IsBot))
        {
            var battles = turn.Server.Battles;
            turn.Transaction.RunAfterCommit(() =>
                battles.Of(player)?.With(player, (battle, side) => battle.Hurry(side))
            );
        }
        return plan;
    }
}
