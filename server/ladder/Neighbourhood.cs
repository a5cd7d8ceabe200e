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
    const int TowerFloors = 30;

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
    public static List<int> GetNeighbours(this Turn turn)
    {
        turn.CreateMissingNeighbours();
        var strongestFirst = turn.GetRecords<Neighbour>().GetTop(nameof(Neighbour.Number), NeighbourCount);
        return [.. strongestFirst.Select(neighbour => neighbour.Player).Reverse()];
    }

    /// <summary>Creates the bots if there are none yet. Called before a search or ranking, because both include bots.</summary>
    public static void CreateMissingNeighbours(this Turn turn)
    {
        var neighbours = turn.GetRecords<Neighbour>();
        bool hasLeagues = turn.Content.Tables.Ladder.Leagues.Count > 0; // each bot needs one
        if (neighbours.Count > 0 || !hasLeagues)
            return;

        var random = new Random(Seed);
        foreach (var (number, name) in GenerateNames(turn, random).Index())
        {
            var neighbour = turn.GetOrCreateBot(name);
            float strength = number / (NeighbourCount - 1f);
            InitializeNeighbour(neighbour, strength, random);
            neighbours.Add(
                new()
                {
                    Id = $"{number}",
                    Number = number,
                    Player = neighbour.Account.Id,
                }
            );
        }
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
        account.Info.TowerLevel = 1 + (int)(TowerFloors * strength);
        account.Info.Avatar = PickRandom(tables.Portraits.Where(look => account.MeetsAll(look.Requirements)))?.Id;
        account.Info.Frame = PickRandom(tables.Frames.Where(look => account.MeetsAll(look.Requirements)))?.Id;
        turn.UpdateBattleHeroLimit();

        float usualFraction = FirstLevelFraction + (1 - FirstLevelFraction) * strength;
        foreach (string id in tables.Feats.Statistics)
        {
            float variation = 0.8f + random.Next(30) / 150f; // from 0.8 to 1
            float fraction = usualFraction * variation;
            account.Counts[id] = (long)(StatisticsAfterStory.GetValueOrDefault(id) * fraction);
        }

        T? PickRandom<T>(IEnumerable<T> looks)
        {
            var available = looks.ToList();
            return available.Count > 0 ? available[random.Next(available.Count)] : default;
        }
    }

    /// <summary>
    /// Limits how many heroes a bot leads into battle. The limit is that of a player whose barracks are just good
    /// enough for heroes of this level.
    /// </summary>
    public static void UpdateBattleHeroLimit(this Turn turn)
    {
        var limits = turn.Content.CreateNewPlayer().Limits;
        foreach (var barracks in turn.Config.HouseUpgrades.Where(house => house.Type == HousesConst.BARRACKS_HOUSE))
        {
            bool isGoodEnough = limits.HeroMaxLevelLimit >= turn.Account.Level;
            if (isGoodEnough)
                break;
            barracks.BuildingUpgradeRewards.ForEach(limits.IncreaseLimit);
        }
        turn.Account.Limits.BattleHeroLimit = limits.BattleHeroLimit;
    }

    /// <summary>Gives a bot some heroes with their own gear.</summary>
    static void AddHeroes(Turn turn, float strength, Random random)
    {
        var account = turn.Account;
        var tables = turn.Content.Tables;

        // Removes the gear and the heroes with which every player starts.
        account.Inventory.RemoveAll(item => item.Types == ItemType.ITEM);
        foreach (var hero in account.Heroes)
        {
            hero.IsAvailable = false;
            hero.EquippedArtifacts = [];
        }

        // The strongest bots have legendary heroes, and gear of level 10.
        var minHeroRarity = (Rarity)(1 + (int)(strength * 4.5f));
        var maxGearRarity = (Rarity)(1 + (int)(strength * 4));
        int maxGearLevel = 1 + (int)(strength * 9);
        foreach (var hero in account.Heroes.OrderBy(_ => random.Next()).Take(HeroesPerNeighbour).ToList())
        {
            hero.IsAvailable = true;
            hero.Level = Math.Clamp(account.Info.Level - random.Next(3), 1, tables.HeroLevels.Count);
            hero.Star = tables.HeroStars.Find(star => star.MaxLevel >= hero.Level)?.Star ?? hero.Star;
            if (hero.Rarity < minHeroRarity)
                hero.Rarity = minHeroRarity;
            EquipHero(turn, hero, maxGearLevel, maxGearRarity);
            turn.UpdateHeroStats(hero);
        }
    }

    static void SetLadderStanding(Turn turn, float strength, Random random)
    {
        // The ratings range from 780 to 1900, so there are bots in each league.
        float rating = 780 + 1120 * MathF.Pow(strength, 1.4f) + random.Next(-20, 21);
        var standing = turn.GetUpdatedStanding();
        standing.Rating = rating;
        standing.BestRating = rating;
        standing.State = AccountLadderState.PLAYING;

        // The weakest bots have lost more battles than they have won.
        float lossesPerWin = 1.3f - 0.7f * strength;
        standing.Wins = 4 + (int)(60 * strength) + random.Next(10);
        standing.Losses = (int)(standing.Wins * lossesPerWin);

        string leagueForRating = turn.GetLeague(standing).Tier.TierId;
        standing.BestLeague = leagueForRating;
        standing.League = leagueForRating;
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
