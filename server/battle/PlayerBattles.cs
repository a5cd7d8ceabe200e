namespace Korvo.LocalServer;

/// <summary>Battles of two players, whether they were brought together by the ladder or know each other.</summary>
static class PlayerBattles
{
    /// <param name="price">What this player has paid.</param>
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
        // Neighbours place their heroes at once, before the client covers that side of the field with fog.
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
