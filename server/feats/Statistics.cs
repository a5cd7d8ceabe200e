namespace Korvo.LocalServer;

using Korvo.Game.ItemRequests;

/// <summary>Counts what the player does. The ids are those in the table "statistics".</summary>
static class Statistics
{
    const string Heroes = "joined";
    const string Friends = "friends";
    const string Clans = "clans";

    /// <summary>The number of heroes that have reached the maximum level and all stars.</summary>
    const string Perfected = "perfected";

    [Request(RemoteEventName.player_statistics)]
    static PlayerStatisticsDto All(Turn turn, SimpleStringDto request) => new() { Stats = turn.AllCounts() };

    public static List<StatisticDto> AllCounts(this Turn turn) =>
        turn.Content.Rules.Feats.Statistics.ConvertAll(id => new StatisticDto
        {
            Id = id,
            Value = (ulong)turn.Account.Counted(id),
        });

    public static long Counted(this Account account, string id) =>
        id switch
        {
            Heroes => account.Heroes.Count(hero => hero.IsAvailable),
            "working" => account.Workers.Count(worker => !string.IsNullOrEmpty(worker.WorkBuildId)),
            Friends => account.Circle.Friends.Count,
            Clans => account.Allegiance.Clan == null ? 0 : 1,
            Perfected => account.Heroes.Count(hero =>
                hero is { IsAvailable: true, IsMaxLevel: true, UpgradeStarPrice.Count: 0 }
            ),
            _ => account.Counts.GetValueOrDefault(id),
        };

    static void Count(this Turn turn, string id, long by = 1)
    {
        if (by <= 0)
            return;
        turn.Account.Counts[id] = turn.Account.Counts.GetValueOrDefault(id) + by;
        turn.ShowProgress(id);
    }

    [EventHandler]
    static void Crafted(Turn turn, ItemCrafted craft)
    {
        if (craft.Recipe.RecipeType == RecipeTypes.Merge)
            turn.Count("merged");
        else
            turn.Count("crafted", craft.Items.Sum(item => item.Count));
    }

    [EventHandler]
    static void Sold(Turn turn, Sold sale) =>
        turn.Count("sold", sale.Changes.Where(item => item.Count < 0).Sum(item => -item.Count));

    [EventHandler]
    static void Gained(Turn turn, ItemsGained gain) =>
        turn.Count("earned", gain.Changes.Where(item => item.TemplateId == "soft").Sum(item => item.Count));

    [EventHandler]
    static void Collected(Turn turn, ResourcesCollected harvest) =>
        turn.Count("collected", harvest.Reward.Sum(item => item.Count));

    [EventHandler]
    static void Fought(Turn turn, BattleEnded battle)
    {
        if (battle.IsWon && battle.Result.BattleType != BattleType.DUEL)
            turn.Count("won");
    }

    [EventHandler]
    static void Served(Turn turn, CitizenServed citizen)
    {
        turn.Count("served");
        if (citizen.Trade == ItemRequestType.buy)
            turn.Count("sold", citizen.Thing.Value);
    }

    [EventHandler]
    static void MissionWon(Turn turn, MissionWon mission) => turn.Count("missions");

    [EventHandler]
    static void Raised(Turn turn, HouseUpgraded house) => turn.Count("upgraded");

    [EventHandler]
    static void Emptied(Turn turn, LettersEmptied letters) => turn.Count("letters", letters.Count);

    [EventHandler]
    static void Honoured(Turn turn, AchievementRewarded achievement) => turn.Count("honours");

    [EventHandler]
    static void Read(Turn turn, ScrollRead scroll) => turn.Count("scrolls");

    [EventHandler]
    static void Cast(Turn turn, SpellsCast spells) => turn.Count("casts", spells.Count);

    [EventHandler]
    static void Boosted(Turn turn, ShopPurchase purchase)
    {
        if (turn.Content.Rules.Shop.Boosts.Exists(boost => boost.StoreOfferId == purchase.Product))
            turn.Count("boosts");
    }

    [EventHandler]
    static void Explored(Turn turn, LabyrinthExplored labyrinth) => turn.Count("explored");

    [EventHandler]
    static void Mastered(Turn turn, RecipeMastered recipe) => turn.Count("mastered");

    [EventHandler]
    static void Grown(Turn turn, HeroRaised hero) => turn.ShowProgress(Perfected);

    /// <summary>Counts victories in the highest league.</summary>
    [EventHandler]
    static void Reigned(Turn turn, RatedBattleFought battle)
    {
        if (battle.IsWon && battle.League == turn.Content.Rules.Ladder.Leagues[^1].Tier.TierId)
            turn.Count("crowned");
    }

    [EventHandler]
    static void Joined(Turn turn, HeroJoined hero) => turn.ShowProgress(Heroes);

    [EventHandler]
    static void Befriended(Turn turn, FriendFound friend) => turn.ShowProgress(Friends);

    [EventHandler]
    static void Belongs(Turn turn, ClanJoined clan) => turn.ShowProgress(Clans);
}
