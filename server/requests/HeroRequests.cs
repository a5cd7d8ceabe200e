namespace Korvo.LocalServer;

/// <summary>The player's heroes and their looks.</summary>
static class HeroRequests
{
    [View(RemoteEventName.item_skins)]
    static SkinListCallbackModel Skins(Turn turn) => turn.Account.Skins;

    /// <summary>All heroes can be seen from the start; this one joins.</summary>
    [Gives(ItemType.UNIT)]
    static void Recruit(Turn turn, ShortItemDto reward)
    {
        var heroes = turn.Account.Heroes;
        // A stored game may be older than the hero.
        if (heroes.Find(IsHe) is not { } hero)
            heroes.Add(hero = turn.Content.NewPlayer().Player.Deck.Find(IsHe) ?? throw new ArgumentException($"The tables have no hero {reward.Id}."));
        hero.IsAvailable = true;
        turn.Refresh(RemoteEventName.player);

        bool IsHe(PlayerUnitDto known) => known.TemplateId == reward.Id;
    }
}
