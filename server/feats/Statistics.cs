/*
 * Keeps totals of what the player does, sends them to the client, and has the achievements
 * refreshed when one of them changes. Some statistics are worked out from the account each time
 * they are read, the others are stored in Account.Counts, and GetStatistic hides this difference
 * from its callers. The event handlers serve both kinds. For a stored total they call
 * AddToStatistic, which raises the count and then refreshes the achievements. For a computed one
 * they only call RefreshAchievements, since there is no count to raise.
 */
namespace Korvo.LocalServer;

using Korvo.Game.ItemRequests;

/// <summary>Counts what the player does. The ids are those in the table "statistics".</summary>
static class Statistics
{
    /// <summary>
    /// This id and the four below it are computed in GetStatistic. AddToStatistic must not be used
    /// with them, because it would store a number that GetStatistic does not read.
    /// </summary>
    const string HeroesStatistic = "joined";
    const string BusyWorkersStatistic = "working";
    const string FriendsStatistic = "friends";
    const string ClansStatistic = "clans";

    /// <summary>The number of heroes that have reached the maximum level and all stars.</summary>
    const string PerfectedStatistic = "perfected";

    [Request(RemoteEventName.player_statistics)]
    static PlayerStatisticsDto SendStatistics(Turn turn, SimpleStringDto request) =>
        new() { Stats = turn.CreateStatistics() };

    /// <summary>
    /// The table decides which statistics are sent, and in which order. The cast to ulong relies on
    /// values that are not negative, which AddToStatistic ensures for its counts by adding positive
    /// amounts only.
    /// </summary>
    public static List<StatisticDto> CreateStatistics(this Turn turn) =>
        turn.Content.Tables.Feats.Statistics.ConvertAll(id => new StatisticDto
        {
            Id = id,
            Value = (ulong)turn.Account.GetStatistic(id),
        });

    /// <summary>
    /// A computed value can also fall, for example from 3 busy workers to 2, while AddToStatistic
    /// only lets a stored count grow. An id without a count gives 0, so a misspelt one goes
    /// unnoticed.
    /// </summary>
    public static long GetStatistic(this Account account, string id) =>
        id switch
        {
            HeroesStatistic => account.Heroes.Count(hero => hero.IsAvailable),
            BusyWorkersStatistic => account.Workers.Count(worker => !string.IsNullOrEmpty(worker.WorkBuildId)),
            FriendsStatistic => account.FriendLists.Friends.Count,
            ClansStatistic => account.ClanMembership.Clan == null ? 0 : 1,
            PerfectedStatistic => account.Heroes.Count(hero =>
                hero is { IsAvailable: true, IsMaxLevel: true, UpgradeStarPrice.Count: 0 }
            ),
            _ => account.Counts.GetValueOrDefault(id),
        };

    static void AddToStatistic(this Turn turn, string id, long amount = 1)
    {
        // Handlers may pass a sum of 0, for example when a gain contains no "soft". Then nothing
        // is stored or refreshed.
        if (amount <= 0)
            return;
        turn.Account.Counts[id] = turn.Account.Counts.GetValueOrDefault(id) + amount;
        turn.RefreshAchievements(id);
    }

    [EventHandler]
    static void OnItemCrafted(Turn turn, ItemCrafted craft)
    {
        // A merge counts as one, whatever it yields. Crafting counts pieces: 3 of one item and 2
        // of another add 5.
        if (craft.Recipe.RecipeType == RecipeTypes.Merge)
            turn.AddToStatistic("merged"); // also if the merge has failed
        else
            turn.AddToStatistic("crafted", craft.Items.Sum(item => item.Count));
    }

    /// <summary>
    /// Only negative changes are goods given away. Changes of -3, -2 and +500 add 5.
    /// </summary>
    [EventHandler]
    static void OnItemsSold(Turn turn, ItemsSold sale) =>
        turn.AddToStatistic("sold", sale.Changes.Where(item => item.Count < 0).Sum(item => -item.Count));

    [EventHandler]
    static void OnItemsGained(Turn turn, ItemsGained gain) =>
        turn.AddToStatistic("earned", gain.Changes.Where(item => item.TemplateId == "soft").Sum(item => item.Count));

    [EventHandler]
    static void OnResourcesCollected(Turn turn, ResourcesCollected harvest) =>
        turn.AddToStatistic("collected", harvest.Reward.Sum(item => item.Count));

    [EventHandler]
    static void OnBattleEnded(Turn turn, BattleEnded battle)
    {
        if (battle.IsWon && battle.Result.BattleType != BattleType.DUEL)
            turn.AddToStatistic("won");
    }

    [EventHandler]
    static void OnCitizenServed(Turn turn, CitizenServed citizen)
    {
        turn.AddToStatistic("served");
        // The trade is named from the citizen's side, so "buy" means that the player sells. Only
        // then do the pieces also go into "sold", the total that OnItemsSold raises too.
        bool isPlayerSelling = citizen.Trade == ItemRequestType.buy;
        long count = citizen.Thing.Value;
        if (isPlayerSelling)
            turn.AddToStatistic("sold", count);
    }

    [EventHandler]
    static void OnMissionWon(Turn turn, MissionWon mission) => turn.AddToStatistic("missions");

    [EventHandler]
    static void OnHouseUpgraded(Turn turn, HouseUpgraded house) => turn.AddToStatistic("upgraded");

    [EventHandler]
    static void OnMailRewardsCollected(Turn turn, MailRewardsCollected letters) =>
        turn.AddToStatistic("letters", letters.Count);

    [EventHandler]
    static void OnAchievementRewarded(Turn turn, AchievementRewarded achievement) => turn.AddToStatistic("honours");

    [EventHandler]
    static void OnTimeScrollUsed(Turn turn, TimeScrollUsed scroll) => turn.AddToStatistic("scrolls");

    [EventHandler]
    static void OnSpellsCast(Turn turn, SpellsCast spells) => turn.AddToStatistic("casts", spells.Count);

    [EventHandler]
    static void OnShopPurchase(Turn turn, ShopPurchase purchase)
    {
        if (turn.Content.Tables.Shop.Boosts.Exists(boost => boost.StoreOfferId == purchase.Product))
            turn.AddToStatistic("boosts");
    }

    [EventHandler]
    static void OnLabyrinthCompleted(Turn turn, LabyrinthCompleted labyrinth) => turn.AddToStatistic("explored");

    [EventHandler]
    static void OnRecipeMastered(Turn turn, RecipeMastered recipe) => turn.AddToStatistic("mastered");

    [EventHandler]
    static void OnHeroUpgraded(Turn turn, HeroUpgraded hero) => turn.RefreshAchievements(PerfectedStatistic);

    /// <summary>Counts victories in the highest league.</summary>
    [EventHandler]
    static void OnRatedBattleFought(Turn turn, RatedBattleFought battle)
    {
        // The last league in the table is taken as the highest, so the order of the table matters
        // here.
        if (battle.IsWon && battle.League == turn.Content.Tables.Ladder.Leagues[^1].Tier.TierId)
            turn.AddToStatistic("crowned");
    }

    [EventHandler]
    static void OnHeroJoined(Turn turn, HeroJoined hero) => turn.RefreshAchievements(HeroesStatistic);

    /// <summary>Workers who move to or from a building change its efficiency.</summary>
    [EventHandler]
    static void OnEfficiencyChanged(Turn turn, EfficiencyChanged changed) =>
        turn.RefreshAchievements(BusyWorkersStatistic);

    [EventHandler]
    static void OnFriendAdded(Turn turn, FriendAdded friend) => turn.RefreshAchievements(FriendsStatistic);

    [EventHandler]
    static void OnClanJoined(Turn turn, ClanJoined clan) => turn.RefreshAchievements(ClansStatistic);
}
