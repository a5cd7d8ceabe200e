/*
 * Turns the rows of the table "new-player" and the loaded game configuration into the starting
 * record and the limits of a new account. The constructor runs first and works out what the rest
 * shares: the inventory, the level of each building, the house configurations for those levels and
 * the resources they produce. CreatePlayer and CreateLimits then read this state, but equipping
 * the heroes also changes inventory items in place. The record holds that same inventory list, so
 * worn gear appears in it as equipped. The configuration, the portraits and the frames of the game
 * must be filled before Build is called.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Creates the record with which a new account starts.</summary>
sealed class NewPlayerBuilder
{
    /// <summary>The status of buildings that the player cannot use.</summary>
    const int NonAvailable = 2;

    readonly SourceTables _tables;
    readonly GameTables _game;
    /// <summary>
    /// Shared by the finished record and EquipHero, which marks items in it. Replacing it with a
    /// copy for one of them would lose the equipped status or the dyes.
    /// </summary>
    readonly List<InventoryItemDto> _inventory;

    /// <summary>The level of each building, by its type.</summary>
    readonly Dictionary<string, int> _levels;
    /// <summary>
    /// Holds the configuration of each building at its starting level. Buildings without a
    /// configuration for that level are missing here, although _levels still has them.
    /// </summary>
    readonly List<CityHouseUpgradeDTO> _houses;

    /// <summary>The resources that buildings produce, by the type of the building.</summary>
    readonly ILookup<string, BuildResourceModel> _productionByBuilding;

    NewPlayerBuilder(SourceTables tables, GameTables game)
    {
        // Both fields must be set before the inventory is built, because GetRow reads _tables and
        // CreateItems reads _game.
        _tables = tables;
        _game = game;
        _inventory =
        [
            .. GetRow("purse").GetItems("has").Concat(GetRow("items").GetItems("has")).SelectMany(CreateItems),
        ];
        // CreateItems leaves the ids empty, so they are numbered here by position: the contents of
        // the purse come first, as start_1, start_2 and so on, then the other items. Reordering
        // the rows therefore changes the ids.
        for (var i = 0; i < _inventory.Count; i++)
            _inventory[i].Id = $"start_{i + 1}";

        _levels = GetRow("buildings").GetItems("has").ToDictionary(x => x.Id, x => (int)x.Value);
        // Buildings that the row does not mention start at level 0. TryAdd keeps the levels that
        // were read above, so this must come second.
        foreach (var building in tables["buildings"])
            _levels.TryAdd(building.Id, 0);
        _houses =
        [
            .. _levels
                .Select(x => game.Config.GetHouseConfig(CityBuilder.GetLevelId(x.Key, x.Value)))
                .Where(x => x != null),
        ];
        // Each level should give one configuration. With 12 levels and 11 configurations, one
        // lookup returned null and was filtered out.
        if (_houses.Count < _levels.Count)
            GetRow("buildings").ReportError("One of the buildings does not have this level.");
        // The filter drops the production of other levels, and it also guarantees that Find
        // succeeds when the key is chosen. The key is the type of the building, not the id of its
        // level.
        _productionByBuilding = game
            .Config.HouseResources.Where(x => _houses.Exists(house => house.Id == x.BuildId))
            .ToLookup(x => _houses.Find(house => house.Id == x.BuildId).Type);
    }

    public static object Build(SourceTables tables, GameTables game)
    {
        var start = new NewPlayerBuilder(tables, game);
        return new { Player = start.CreatePlayer(), Limits = start.CreateLimits() };
    }

    SourceRow GetRow(string id) => _tables.GetRow("new-player", id);

    /// <summary>
    /// ConvertAll creates the heroes at once and thereby marks the gear they wear. The order of the
    /// properties does not matter for this, because Inventory refers to the same list and not to a
    /// snapshot.
    /// </summary>
    PlayerDTO CreatePlayer() =>
        new()
        {
            AccountInfo = CreateAccountInfo(),
            CityHouses = _houses.ConvertAll(CreateHouse),
            Deck = _tables["heroes"].ConvertAll(CreateHero),
            Inventory = _inventory,
            Workers = GetRow("workers")
                .GetReferences("has", "workers")
                .ConvertAll(id => AccountWorkerModel.CreateBeginner(_game.Config.GetWorkerConfig(id))),
            BuildStorage = [.. _productionByBuilding.Select(CreateStorage)],
            BuildPassiveResource =
            [
                .. from building in _productionByBuilding
                from resource in building
                select new AccountPassiveResourcesModel { BuildType = building.Key, ProcessId = resource.ProcessId },
            ],
            CraftRecipes = GetRow("recipes")
                .GetReferences("has", "recipes")
                .ConvertAll(id => _game.Config.CraftRecipes.Find(recipe => recipe.Id == id)),
            SpellDeck = new()
            {
                DeckSlots = _game.Config.SpellSlotTemplate.ConvertAll(slot => new SpellSlotDto
                {
                    Pos = slot.SlotIndex,
                }),
            },
            PvPBattleInfo = new() { RegularPvpPrice = [], RatingPvpPrice = [] },
            Profile = new() { craftFavorite = [] },
            BuildingMasters = [.. _houses.Select(FindMaster).Where(master => master != null).Select(CreateMaster)],
        };

    /// <summary>
    /// The first rows matter here: the first player level gives the experience needed at level 1,
    /// and the first portrait and frame become the new player's own. An empty table or list fails
    /// on the index.
    /// </summary>
    AccountInfoDTO CreateAccountInfo() =>
        new()
        {
            Name = GetRow("name").GetText("has"),
            Level = 1,
            TowerLevel = 1,
            ExpMax = _tables["player-levels"][0].GetInt("experience"),
            Avatar = _game.Server.Portraits[0].Id,
            Frame = _game.Server.Frames[0].Id,
            SocialMedia = [],
            ABTestGroups = ["mini_game_test_1"],
            RateUsStars = [],
            IsClansEnabled = true,
            IsCanForceSpeed = true,
            // The server resets these values for players who get the tutorial.
            tutorialStep = Const.TutorialType.Finished,
            ReplacedTutorialUnits = true,
            customProperties = { ["tutorEnd"] = "1" },
        };

    PlayerLimitClientView CreateLimits()
    {
        // Picks the rows that match the starting level of their building. A building at level 0
        // only adds to the limits if the table has a row for level 0. The group of each row must
        // be the id of a known building, or the lookup throws.
        var levels = _tables["building-levels"].FindAll(row => _levels[row.Group] == row.GetInt("level"));
        // Limits of size and level are summed over the chosen rows, while ResourceLimits has one
        // entry per resource. Two chosen rows that hold the same resource would make ToDictionary
        // throw.
        return new()
        {
            SpellLimit = 1,
            InventorySizeLimit = SumColumn("room"),
            CraftSlotLimit = GetRow("crafts at a time").GetInt("has"),
            HeroMaxLevelLimit = SumColumn("hero level"),
            WorkerMaxLevelLimit = SumColumn("worker level"),
            BattleHeroLimit = SumColumn("fighters"),
            ResourceLimits = levels.SelectMany(row => row.GetItems("holds")).ToDictionary(x => x.Id, x => (int)x.Value),
            TowerLimits = GetRow("tower opens").GetItems("has"),
            OpeningPvpRequirements = GetRow("arena opens").GetItems("has"),
            SpellScreenLimits = [],
            ShowEnergyLimits = [],
            ShowCatalystLimits = GetRow("catalysts open").GetItems("has"),
            TutorFinishMission = GetRow("pays for haste").GetItems("has"),
        };

        // For example, two buildings whose current rows have 20 and 30 in "room" give an inventory
        // limit of 50.
        int SumColumn(string column) => levels.Sum(row => row.GetInt(column));
    }

    // ---- buildings ----

    PlayerCityHouseDTO CreateHouse(CityHouseUpgradeDTO house) =>
        new()
        {
            ID = house.Id,
            Level = house.Level,
            CraftEffective = house.CraftEffective + EfficiencyRules.GetMasterEfficiency(FindMaster(house)),
            Status = _tables.GetRow("buildings", house.Type).GetText("grows with") == null ? 0 : NonAvailable,
        };

    /// <summary>Returns the master of a building. He has level 1 as soon as the building exists.</summary>
    BuildingMasterClientView FindMaster(CityHouseUpgradeDTO house) =>
        _game.Config.GetBuildingMaster(house.Type, Math.Min(house.Level, 1));

    static AccountBuildingMaster CreateMaster(BuildingMasterClientView master) =>
        new()
        {
            BuildType = master.BuildingType,
            Id = master.Id,
            Level = master.Level,
            CraftEffective = master.CraftEffective,
        };

    /// <summary>
    /// Gives the building an empty stack, with amount 0, for each resource that it produces.
    /// </summary>
    static AccountBuildStorage CreateStorage(IGrouping<string, BuildResourceModel> building) =>
        new()
        {
            HouseType = building.Key,
            Storage = [.. building.Select(resource => ItemType.COIN.Of(resource.RewardPerHour.DefaultValue.Id, 0))],
        };

    // ---- items and heroes ----

    /// <summary>Creates one record for each piece of gear, or a single one for all pieces of other items.</summary>
    IEnumerable<InventoryItemDto> CreateItems(ShortItemDto amount)
    {
        // An amount of 500 coins becomes one record with count 500, but 3 swords become three
        // records with count 1, so that each piece can be worn and dyed separately.
        if (amount.Type is not (ItemType.ITEM or ItemType.BASE_ITEM))
            return [CreateItem(amount.Type, amount.Id, amount.Value)];
        // The id can name one rarity or the base of several. For a base id, the first match in the
        // configuration decides which rarity the player gets.
        var template = _game.Config.ItemArtifacts.Find(x => x.ID == amount.Id || x.BID == amount.Id);
        // Stores the exact id even if the table gave a base id, because GetConfig searches by
        // exact id only.
        return Enumerable.Range(0, (int)amount.Value).Select(_ => CreateItem(ItemType.ITEM, template.ID, 1));
    }

    static InventoryItemDto CreateItem(ItemType type, string id, long count) =>
        new()
        {
            Types = type,
            Subtypes = type,
            TemplateId = id,
            Count = count,
            Status = ItemStatus.NORMAL,
        };

    /// <summary>
    /// Creates the record of a hero. All heroes have one from the start, but players can only see those who have not
    /// joined yet.
    /// </summary>
    PlayerUnitDto CreateHero(SourceRow row)
    {
        var hero = new PlayerUnitDto
        {
            Id = row.Id,
            TemplateId = row.Id,
            Level = 1,
            Rarity = row.GetEnum<Rarity>("rarity"),
            IsAvailable = GetRow("heroes").GetWords("has").Contains(row.Id),
        };

        // The gear is chosen before the dye and the update below, since both work on the worn
        // items.
        var worn = EquipHero(row.Id);
        // The row is optional. For a hero with the id "knight" it would be called "knight dyed".
        string dye = _tables["new-player"].Find(x => x.Id == row.Id + " dyed")?.GetReference("has", "dyes");
        if (dye != null)
        {
            // GetConfig cannot return null here, because MatchesTemplate accepted these items only
            // with a configuration.
            foreach (var item in worn.Where(item => GetConfig(item).Slot is ArtifactSlot.HEAD or ArtifactSlot.BODY))
                item.Customization.Dyes = [new() { DyeTemplate = dye }];
        }

        HeroRules.UpdateHero(hero, worn, _game.Server, _game.Config);
        return hero;
    }

    /// <summary>Equips a hero with items that the player has.</summary>
    List<InventoryItemDto> EquipHero(string hero)
    {
        var worn = new List<InventoryItemDto>();
        if (_tables["new-player"].Find(x => x.Id == hero + " wears") is not { } wears)
            return worn;
        foreach (var wanted in wears.GetItems("has"))
        {
            // Only free items count, and the first match is taken. If two heroes want a sword and
            // the player has one, the hero who comes first in the table gets it and an error is
            // reported for the other.
            var item = _inventory.Find(item => item.Status == ItemStatus.NORMAL && MatchesTemplate(item, wanted.Id));
            if (item == null)
            {
                wears.ReportError($"A new player does not have {wanted.Id}.");
                continue;
            }
            // Takes the item out of later searches, so that no two heroes share a piece.
            item.Status = ItemStatus.EQUIPPED;
            worn.Add(item);
        }
        return worn;
    }

    /// <param name="id">The id of an item with one rarity, or the base id of all its rarities.</param>
    bool MatchesTemplate(InventoryItemDto item, string id) =>
        GetConfig(item) is { } config && (config.ID == id || config.BID == id);

    /// <summary>
    /// Returns null for items that are not gear, such as coins, which MatchesTemplate treats as no
    /// match.
    /// </summary>
    ItemArtifactDTO GetConfig(InventoryItemDto item) => _game.Config.ItemArtifacts.Find(x => x.ID == item.TemplateId);
}
