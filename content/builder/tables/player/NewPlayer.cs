/*
 * Assembles the starting record of an account from "new-player" and the tables and configs it
 * refers to. Build first settles the inventory and the level of each building, because the rest
 * depends on them: houses, masters, production and limits follow from the levels, and heroes take
 * their equipment from the inventory. Owned expands amounts into inventory entries, and Hero makes
 * one unit and marks what it wears in that same list. The local functions at the end of Build read
 * the building levels, so they may only be used once those are complete.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>The record that a new account begins with.</summary>
static class NewPlayer
{
    /// <summary>The status of a building that the player can do nothing with.</summary>
    const int NonAvailable = 2;

    public static object Build(TableFolder tables, GameTables game)
    {
        var levels = tables["player-levels"];
        // ToList is needed, not just handy: the ids below and the status set in Hero change these
        // very objects, and a lazy query would create new ones each time it is read.
        var inventory = Has("purse")
            .Amounts("has")
            .Concat(Has("items").Amounts("has"))
            .SelectMany(x => Owned(x, game))
            .ToList();
        // Ids follow the position, start_1, start_2 and so on, so they are given once the list is
        // complete. Reordering the purse or the items changes them.
        for (var i = 0; i < inventory.Count; i++)
            inventory[i].Id = $"start_{i + 1}";

        // The amounts are read as levels, by building. ToDictionary throws if a building is listed
        // twice.
        var buildings = Has("buildings").Amounts("has").ToDictionary(x => x.Id, x => (int)x.Value);
        // TryAdd leaves the listed levels alone and puts the other buildings at 0, so the lookups
        // in Levels find an entry for each row of "buildings".
        foreach (var building in tables["buildings"])
            buildings.TryAdd(building.Id, 0);
        // The level is part of a house's id, so a building at a level without a config gives null
        // here and is dropped; the count below reveals it.
        var houses = buildings
            .Select(x => game.Config.GetHouseConfig(City.LevelId(x.Key, x.Value)))
            .Where(x => x != null)
            .ToList();
        if (houses.Count < buildings.Count)
            Has("buildings").Complain("One of the buildings does not exist at its level.");
        // A resource belongs to a house at one particular level, so only production of the current
        // levels gets through. The Where ensures that Find has a match, and the lookup is keyed by
        // the type of the house.
        var produced = game
            .Config.HouseResources.Where(x => houses.Exists(y => y.Id == x.BuildId))
            .ToLookup(x => houses.Find(y => y.Id == x.BuildId).Type);

        // Filling the deck runs Hero for each row, which sets items to equipped; Inventory holds
        // the same list, so it shows this too. A building gets status 0 if its "grows with" is
        // empty. Master caps the level it asks for at 1, so a house at level 5 starts with the
        // master of level 1, and houses without a master are filtered out of BuildingMasters.
        return new
        {
            Player = new PlayerDTO
            {
                AccountInfo = new()
                {
                    Name = Has("name").Text("has"),
                    Level = 1,
                    TowerLevel = 1,
                    ExpMax = levels[0].Number("experience"),
                    Avatar = game.Server.Portraits[0].Id,
                    Frame = game.Server.Frames[0].Id,
                    SocialMedia = [],
                    ABTestGroups = ["mini_game_test_1"],
                    RateUsStars = [],
                    IsClansEnabled = true,
                    IsCanForceSpeed = true,
                    // The server takes this back for whoever is to be taught.
                    tutorialStep = Const.TutorialType.Finished,
                    ReplacedTutorialUnits = true,
                    customProperties = { ["tutorEnd"] = "1" },
                },
                CityHouses =
                [
                    .. houses.Select(x => new PlayerCityHouseDTO
                    {
                        ID = x.Id,
                        Level = x.Level,
                        CraftEffective = x.CraftEffective + WorkEfficiency.OfMaster(Master(x)),
                        Status = tables.Row("buildings", x.Type).Text("grows with") == null ? 0 : NonAvailable,
                    }),
                ],
                Deck = [.. tables["heroes"].Select(row => Hero(row, tables, inventory, game))],
                Inventory = inventory,
                Workers =
                [
                    .. Has("workers")
                        .References("has", "workers")
                        .Select(game.Config.GetWorkerConfig)
                        .Select(AccountWorkerModel.Beginner),
                ],
                BuildStorage =
                [
                    .. produced.Select(x => new AccountBuildStorage
                    {
                        HouseType = x.Key,
                        Storage =
                        [
                            .. x.Select(y => new ShortItemDto
                            {
                                Type = ItemType.COIN,
                                Id = y.RewardPerHour.DefaultValue.Id,
                            }),
                        ],
                    }),
                ],
                BuildPassiveResource =
                [
                    .. produced.SelectMany(x =>
                        x.Select(y => new AccountPassiveResourcesModel { BuildType = x.Key, ProcessId = y.ProcessId })
                    ),
                ],
                CraftRecipes =
                [
                    .. Has("recipes")
                        .References("has", "recipes")
                        .Select(id => game.Config.CraftRecipes.Find(x => x.Id == id)),
                ],
                SpellDeck = new()
                {
                    DeckSlots =
                    [
                        .. game.Config.SpellSlotTemplate.Select(slot => new SpellSlotDto { Pos = slot.SlotIndex }),
                    ],
                },
                PvPBattleInfo = new() { RegularPvpPrice = [], RatingPvpPrice = [] },
                Profile = new() { craftFavorite = [] },
                BuildingMasters =
                [
                    .. houses
                        .Select(Master)
                        .Where(x => x != null)
                        .Select(x => new AccountBuildingMaster
                        {
                            BuildType = x.BuildingType,
                            Id = x.Id,
                            Level = x.Level,
                            CraftEffective = x.CraftEffective,
                        }),
                ],
            },
            Limits = new PlayerLimitClientView
            {
                SpellLimit = 1,
                InventorySizeLimit = Limit("room"),
                CraftSlotLimit = Has("crafts at a time").Number("has"),
                HeroMaxLevelLimit = Limit("hero level"),
                WorkerMaxLevelLimit = Limit("worker level"),
                BattleHeroLimit = Limit("fighters"),
                ResourceLimits = Levels()
                    .SelectMany(x => x.Amounts("holds"))
                    .ToDictionary(x => x.Id, x => (int)x.Value),
                TowerLimits = Has("tower opens").Amounts("has"),
                OpeningPvpRequirements = Has("arena opens").Amounts("has"),
                SpellScreenLimits = [],
                ShowEnergyLimits = [],
                ShowCatalystLimits = Has("catalysts open").Amounts("has"),
                TutorFinishMission = Has("pays for haste").Amounts("has"),
            },
        };

        // The settings of a new player are rows of one table, found by their id.
        Row Has(string what) => tables.Row("new-player", what);

        // Picks the rows that match the current level of their building. ResourceLimits makes a
        // dictionary of what they hold, so two of them must not hold the same resource.
        IEnumerable<Row> Levels() => tables["building-levels"].Where(x => buildings[x.Group] == x.Number("level"));

        // A limit is the sum over the buildings: if one gives 40 room and another 20 at their
        // current levels, the player starts with 60.
        int Limit(string column) => Levels().Sum(x => x.Number(column));

        // A master comes with the building.
        BuildingMasterClientView Master(CityHouseUpgradeDTO house) =>
            game.Config.GetBuildingMaster(house.Type, Math.Min(house.Level, 1));
    }

    /// <summary>Items are owned piece by piece, everything else is counted.</summary>
    static IEnumerable<InventoryItemDto> Owned(ShortItemDto amount, GameTables game)
    {
        // An amount of 500 food stays a single entry with a count of 500.
        if (amount.Type is not (ItemType.ITEM or ItemType.BASE_ITEM))
            return
            [
                new()
                {
                    Types = amount.Type,
                    Subtypes = amount.Type,
                    TemplateId = amount.Id,
                    Count = amount.Value,
                    Status = ItemStatus.NORMAL,
                },
            ];
        // The table may name an item by ID or by BID. The entry stores the ID in either case,
        // which is what Hero compares later. The artifact must exist, as its ID is read for each
        // piece.
        var template = game.Config.ItemArtifacts.Find(x => x.ID == amount.Id || x.BID == amount.Id);
        // Three swords become three entries with a count of 1, so that each can be worn by a
        // different hero.
        return Enumerable
            .Range(0, (int)amount.Value)
            .Select(_ => new InventoryItemDto
            {
                Types = ItemType.ITEM,
                Subtypes = ItemType.ITEM,
                TemplateId = template.ID,
                Count = 1,
                Status = ItemStatus.NORMAL,
            });
    }

    /// <summary>All heroes are there from the start; those who have not joined yet can be seen, but not used.</summary>
    static PlayerUnitDto Hero(Row row, TableFolder tables, List<InventoryItemDto> inventory, GameTables game)
    {
        // Rarity comes from the hero's row, and the "heroes" row of "new-player" decides who can
        // be used.
        var hero = new PlayerUnitDto
        {
            Id = row.Id,
            TemplateId = row.Id,
            Level = 1,
            Rarity = row.One<Rarity>("rarity"),
            IsAvailable = tables.Row("new-player", "heroes").Words("has").Contains(row.Id),
        };
        var worn = new List<InventoryItemDto>();
        // The row is optional; a hero without one starts with nothing on.
        if (tables["new-player"].Find(x => x.Id == row.Id + " wears") is { } wears)
            foreach (var wanted in wears.Amounts("has"))
            {
                // Only items that are still normal are considered, so nobody gets a piece that is
                // already worn. Heroes are served in table order: if two want the only sword, the
                // first gets it and the second causes a complaint.
                var item = inventory.Find(x =>
                    x.Status == ItemStatus.NORMAL
                    && game.Config.ItemArtifacts.Exists(y =>
                        y.ID == x.TemplateId && (y.BID == wanted.Id || y.ID == wanted.Id)
                    )
                );
                if (item == null)
                {
                    wears.Complain($"{wanted.Id} is not among the items that a new player has.");
                    continue;
                }
                // Set before the next search, so a hero who wants the same item twice needs two
                // pieces of it.
                item.Status = ItemStatus.EQUIPPED;
                worn.Add(item);
            }
        // Also optional, and placed after the loop because it goes through what is worn. The dye
        // replaces the list of dyes on head and body pieces and leaves other slots alone.
        if (tables["new-player"].Find(x => x.Id == row.Id + " dyed")?.Reference("has", "dyes") is { } dye)
            foreach (
                var item in worn.Where(x =>
                    game.Config.ItemArtifacts.Find(y => y.ID == x.TemplateId).Slot
                        is ArtifactSlot.HEAD
                            or ArtifactSlot.BODY
                )
            )
                item.Customization.Dyes = [new() { DyeTemplate = dye }];
        // Comes last because it is given the hero together with the complete list of worn items.
        HeroRules.Apply(hero, worn, game.Server, game.Config);
        return hero;
    }
}
