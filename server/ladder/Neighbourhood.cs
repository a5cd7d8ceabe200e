namespace Korvo.LocalServer;

using Korvo.Game.Ladder;

/// <summary>
/// A hundred neighbours: bots from other towns, so that there are opponents even for somebody who plays alone. The same
/// seed always creates the same bots, each a little more advanced than the one before.
/// </summary>
public static class Neighbourhood
{
    public const int NeighbourCount = 100;
    public const int FirstLevel = 4;
    const int Seed = 7;
    const int HeroesPerNeighbour = 7;
    const int LevelRange = 16;

    /// <summary>The share of <see cref="StatisticsAfterStory"/> that a bot of the lowest level has.</summary>
    const float FirstLevelFraction = 0.025f;

    /// <summary>The statistics of a player who has completed the story.</summary>
    static readonly Dictionary<string, int> StatisticsAfterStory = new()
    {
        ["crafted"] = 2400,
        ["merged"] = 60,
        ["sold"] = 900,
        ["earned"] = 420_000,
        ["collected"] = 30_000,
        ["served"] = 350,
        ["won"] = 600,
        ["missions"] = 420,
        ["upgraded"] = 50,
    };

    /// <summary>Returns the ids of all bots, the weakest first. The first call creates the bots.</summary>
    public static List<int> GetOrCreateNeighbours(this Turn turn)
    {
        var all = turn.GetRecords<Neighbour>();
        if (all.Count == 0 && turn.Content.Tables.Ladder.Leagues.Count > 0)
        {
            var random = new Random(Seed);
            foreach (var (number, name) in GenerateNames(turn, random).Index())
            {
                var neighbour = turn.GetOrCreateBot(name);
                InitializeNeighbour(neighbour, number / (NeighbourCount - 1f), random);
                all.Add(
                    new()
                    {
                        Id = $"{number}",
                        Number = number,
                        Player = neighbour.Account.Id,
                    }
                );
            }
        }
        return
        [
            .. all.GetTop(nameof(Neighbour.Number), NeighbourCount).Select(neighbour => neighbour.Player).Reverse(),
        ];
    }

    /// <summary>Generates names in the language of a player who is online. The bots keep them for ever.</summary>
    static HashSet<string> GenerateNames(Turn turn, Random random)
    {
        var host = turn.Server.Sessions.PlayerSessions.FirstOrDefault();
        var texts = host == null ? turn.Texts : turn.ForPlayer(host.Key.Player).Texts;
        string[] first = texts["neighbours.names"].Split(", ");
        string[] last = texts["neighbours.surnames"].Split(", ");
        var names = new HashSet<string>();
        // The number of attempts is limited, in case a language has too few names.
        for (int tries = 0; names.Count < NeighbourCount && tries < 100 * NeighbourCount; tries++)
            names.Add(
                texts.Format("neighbours.full_name", first[random.Next(first.Length)], last[random.Next(last.Length)])
            );
        return names;
    }

    /// <summary>Whether bots may contact the player. They do not contact beginners.</summary>
    public static bool CanMeetNeighbours(this Turn turn) => !turn.Account.IsBot && turn.Account.Level >= FirstLevel;

    /// <param name="strength">From 0 for the weakest bot to 1 for the strongest.</param>
    static void InitializeNeighbour(Turn turn, float strength, Random random)
    {
        SetProfile(turn, strength, random);
        AddHeroes(turn, strength, random);
        SetLadderStanding(turn, strength, random);
        turn.AddBotInvestments(strength);
    }

    /// <summary>Sets the level, appearance and statistics of a bot.</summary>
    static void SetProfile(Turn turn, float strength, Random random)
    {
        var account = turn.Account;
        var tables = turn.Content.Tables;
        account.Info.Level = FirstLevel + (int)(LevelRange * strength);
        account.Info.ExpMax = tables.PlayerLevels.ElementAtOrDefault(account.Info.Level - 1);
        account.Info.TowerLevel = 1 + (int)(30 * strength);
        account.Info.Avatar = Any(tables.Portraits.Where(look => account.MeetsAll(look.Requirements)))?.Id;
        account.Info.Frame = Any(tables.Frames.Where(look => account.MeetsAll(look.Requirements)))?.Id;
        turn.UpdateBattleHeroLimit();

        foreach (string id in tables.Feats.Statistics)
        {
            // Varies the values a little between bots of the same level.
            float share = (FirstLevelFraction + (1 - FirstLevelFraction) * strength) * (0.8f + random.Next(30) / 150f);
            account.Counts[id] = (long)(StatisticsAfterStory.GetValueOrDefault(id) * share);
        }

        T? Any<T>(IEnumerable<T> all) => all.ToList() is { Count: > 0 } some ? some[random.Next(some.Count)] : default;
    }

    /// <summary>
    /// Limits how many heroes a bot leads into battle. The limit is that of a player whose barracks are just good
    /// enough for heroes of this level.
    /// </summary>
    public static void UpdateBattleHeroLimit(this Turn turn)
    {
        var limits = turn.Content.CreateNewPlayer().Limits;
        foreach (var barracks in turn.Config.HouseUpgrades.Where(house => house.Type == HousesConst.BARRACKS_HOUSE))
            if (limits.HeroMaxLevelLimit < turn.Account.Level)
                barracks.BuildingUpgradeRewards.ForEach(limits.IncreaseLimit);
        turn.Account.Limits.BattleHeroLimit = limits.BattleHeroLimit;
    }

    /// <summary>Gives a bot some heroes with their own gear.</summary>
    static void AddHeroes(Turn turn, float strength, Random random)
    {
        var account = turn.Account;
        var tables = turn.Content.Tables;
        account.Inventory.RemoveAll(item => item.Types == ItemType.ITEM);
        foreach (var hero in account.Heroes)
        {
            hero.IsAvailable = false;
            hero.EquippedArtifacts = [];
        }
        foreach (var hero in account.Heroes.OrderBy(_ => random.Next()).Take(HeroesPerNeighbour).ToList())
        {
            hero.IsAvailable = true;
            hero.Level = Math.Clamp(account.Info.Level - random.Next(3), 1, tables.HeroLevels.Count);
            hero.Star = tables.HeroStars.Find(star => star.MaxLevel >= hero.Level)?.Star ?? hero.Star;
            hero.Rarity = (Rarity)Math.Max((int)hero.Rarity, 1 + (int)(strength * 4.5f));
            EquipHero(turn, hero, maxGearLevel: 1 + (int)(strength * 9), maxRarity: (Rarity)(1 + (int)(strength * 4)));
            turn.UpdateHeroStats(hero);
        }
    }

    static void SetLadderStanding(Turn turn, float strength, Random random)
    {
        var standing = turn.GetStanding();
        float rating = 780 + 1120 * MathF.Pow(strength, 1.4f) + random.Next(-20, 21);
        standing.Rating = rating;
        standing.BestRating = rating;
        standing.State = AccountLadderState.PLAYING;
        standing.Wins = 4 + (int)(60 * strength) + random.Next(10);
        standing.Losses = (int)(standing.Wins * (1.3f - 0.7f * strength));
        standing.BestLeague = turn.GetLeague(standing).Tier.TierId;
        standing.League = standing.BestLeague;
        turn.UpdateLadderPlace(standing);
    }

    static void EquipHero(Turn turn, PlayerUnitDto hero, int maxGearLevel, Rarity maxRarity)
    {
        string role = turn.Content.Tables.Heroes.First(template => template.Id == hero.TemplateId).Role;
        foreach (var gear in GearSelection.SelectGear(turn.Config, role, hero.Level, maxGearLevel, maxRarity))
        {
            var item = new InventoryItemDto
            {
                Id = turn.Account.CreateUid(),
                Types = ItemType.ITEM,
                Subtypes = ItemType.ITEM,
                TemplateId = gear.ID,
                Count = 1,
                Status = ItemStatus.EQUIPPED,
            };
            turn.Account.Inventory.Add(item);
            hero.EquippedArtifacts.Add(item.Id);
        }
    }
}

/// <summary>One of the hundred bots. The strongest one has the highest number.</summary>
public sealed class Neighbour : SharedRecord
{
    [Indexed]
    public int Number;
    public int Player;
}
