namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using static Korvo.Game.EconomicModifiers.ModifierTargetType;

/// <summary>
/// Calculates how a player earns the most coins per hour if he knows all tables and wants nothing else. He does not
/// fight or wait for citizens: he buys, crafts, forges, merges and sells, and takes free goods. The profit is infinite
/// if something earns coins without taking time.
/// </summary>
public sealed class ProfitOptimizer
{
    const string Coins = "soft";

    /// <summary>
    /// Resources that limit the player: seconds of the craft slots, of the forge and of his attention.
    /// <see cref="OvernightCrafts"/> counts crafts instead, because each slot finishes only one while he is away.
    /// </summary>
    const string SlotSeconds = "slots",
        OvernightCrafts = "nights",
        ForgeSeconds = "smithy",
        PlayerSeconds = "attention";

    const string FreeFinishes = "free haste";
    const int SecondsPerHour = 3600;

    /// <summary>The seconds that a person needs for each action, including the way through the windows.</summary>
    const double TimeToBuy = 3,
        TimeToCraft = 6,
        TimeToForge = 55,
        TimeToSell = 0.5;

    readonly Turn _turn;
    readonly bool _isTireless;

    /// <summary>The number of seconds that the player plays each day; null if he never stops.</summary>
    readonly int? _secondsPerDay;
    readonly List<(string Name, Dictionary<string, double> Changes)> _deals = [];

    /// <summary>The available amount of each resource, for an hour or for an evening.</summary>
    readonly Dictionary<string, double> _available = [];
    readonly Dictionary<string, ItemType> _itemTypes = [];

    /// <param name="isTireless">If true, the player's actions do not cost him any time.</param>
    ProfitOptimizer(Turn turn, bool isTireless, int? secondsPerDay = null)
    {
        _turn = turn;
        _isTireless = isTireless;
        _secondsPerDay = secondsPerDay;

        int time = secondsPerDay ?? SecondsPerHour;
        _available[SlotSeconds] = time * turn.Account.Limits.CraftSlotLimit;
        _available[OvernightCrafts] = secondsPerDay == null ? 0 : turn.Account.Limits.CraftSlotLimit;
        _available[ForgeSeconds] = time;
        _available[PlayerSeconds] = time;
        _available[FreeFinishes] = Math.Max(
            turn.Content.Tables.CraftsHurriedForFree - turn.Account.RecipeUse.Values.Sum(),
            0
        );
        turn.Account.Limits.TutorFinishMission = [];
        turn.Account.RunningCrafts.Clear();

        foreach (var (thing, count) in GetBuildingProduction(turn, secondsPerDay == null ? 1 : 24))
            _available[thing] = _available.GetValueOrDefault(thing) + count;
        AddPurchases();

        var known = turn.Account.GetKnownRecipes();
        // Uses the mastered recipes, because a player who never stops soon masters all that he uses.
        if (secondsPerDay == null)
            known = known.Select(recipe => turn.Config.GetMasterySteps(recipe.TemplateId).LastOrDefault() ?? recipe);
        var usable = known.Where(turn.CanUseRecipe).ToList();
        usable.ForEach(AddCraft);
        usable.FindAll(recipe => turn.Content.Tables.ForgedRecipes.Contains(recipe.TemplateId)).ForEach(AddForge);
        turn.Config.CraftRecipes.FindAll(recipe => recipe.RecipeType == RecipeTypes.Merge && turn.CanUseRecipe(recipe))
            .ForEach(AddMerge);
        AddSales();
    }

    /// <summary>The highest possible profit in an hour or an evening, and how often to make each deal for it.</summary>
    public sealed record Plan(double Coins, string Deals)
    {
        public override string ToString() => $"{Coins:N0} coins an hour: {Deals}";
    }

    /// <summary>
    /// The best plans for a saved game: one for a program that acts as fast as the server allows, and one for a person.
    /// </summary>
    public static (Plan Program, Plan Person) FindBestPlans(string savedGame, GameContent content)
    {
        using var server = new InProcessServer(content: content);
        int player = server.Game.GetOrCreateGuest("speculator");
        SavedGame.Get(savedGame).Load(server.Game, player);
        return (FindPlan(isTireless: true), FindPlan(isTireless: false));

        Plan FindPlan(bool isTireless) =>
            server.Game.DryRun(player, turn => new ProfitOptimizer(turn, isTireless).Solve());
    }

    /// <summary>The best plan for an evening of a person who plays once a day.</summary>
    public static Plan OptimizeSchedule(Turn turn, TimeSpan duration) =>
        new ProfitOptimizer(turn, isTireless: false, (int)duration.TotalSeconds).Solve();

    Plan Solve()
    {
        string[] resources =
        [
            .. _deals.SelectMany(deal => deal.Changes.Keys).Distinct().Where(thing => thing != Coins),
        ];
        var best = new LinearProgram(
            _deals.ConvertAll(deal => Array.ConvertAll(resources, thing => -deal.Changes.GetValueOrDefault(thing))),
            Array.ConvertAll(resources, thing => _available.GetValueOrDefault(thing)),
            [.. _deals.Select(deal => deal.Changes.GetValueOrDefault(Coins))]
        );
        return new(
            best.TotalGain,
            string.Join(
                ", ",
                best.ActivityCounts.OrderByDescending(x => x.Value).Select(x => $"{x.Value:0.#} x {_deals[x.Key].Name}")
            )
        );
    }

    // ---- deals ----

    /// <param name="seconds">The number of seconds that the deal takes a person.</param>
    void AddDeal(string name, double seconds, params IEnumerable<(string Thing, double Change)> changes)
    {
        var all = new Dictionary<string, double>();
        if (!_isTireless)
            all[PlayerSeconds] = -seconds;
        foreach (var (thing, change) in changes)
            all[thing] = all.GetValueOrDefault(thing) + change;
        _deals.Add((name, all));
    }

    /// <summary>What the buildings produce in this many hours, up to the limits of their storage.</summary>
    internal static IEnumerable<(string Thing, long Count)> GetBuildingProduction(Turn turn, int hours) =>
        from house in turn.Account.Houses.Select(house => turn.Config.GetHouseConfig(house.ID))
        from made in turn.Config.HouseResources
        where made.BuildId == house.Id
        let hourly = made.RewardPerHour.DefaultValue
        let speed = Production.GetSpeed(turn.Account.CurrentModifiers, house.Type, (int)hourly.Value)
        let room = Production.GetLimit(turn.Account.CurrentModifiers, house.Type, made.Limit.DefaultValue.Value)
        select (hourly.Id, Math.Min(speed * hours, room));

    void AddPurchases()
    {
        foreach (var good in _turn.GetGoodsForSale().Where(good => good.Limit == 0))
        {
            string key = good.Record.StoreKey;
            var changes = good.Record.Reward.DefaultValue.SelectMany(GetContents).Concat(ToCosts(good.Record.Price));
            if (good.LimitOfDay > 0)
            {
                _available[key] = good.LimitOfDay / (_secondsPerDay == null ? 24.0 : 1);
                changes = changes.Append((key, -1));
            }
            AddDeal("buy " + key, TimeToBuy, changes);
        }
    }

    void AddCraft(CraftRecipeDto recipe)
    {
        var main = recipe.Result[0];
        var skill = _turn.Content.Tables.RecipeSkills.GetValueOrDefault(recipe.Id) ?? new();
        double count =
            main.Value * (1 + skill.DoubleChance / 100.0) * (1 + GetModifiedChance(craft_double_chance, recipe));
        var made =
            from skilled in GetRarityChances(main.Id, skill.RarityChance / 100.0)
            from lucky in GetRarityChances(skilled.Id, GetModifiedChance(craft_rarity_upgrade, recipe), maxUpgrades: 1)
            select ToGain(main.Type, lucky.Id, count * skilled.Chance * lucky.Chance);
        AddCraftVariants("craft " + recipe.TemplateId, recipe, [.. ToCosts(recipe.Ingredients), .. made]);
    }

    /// <summary>Adds forging by hand, with the best possible result.</summary>
    void AddForge(CraftRecipeDto recipe)
    {
        var plain = _turn.Config.ArtifactsMap[recipe.Result[0].Id];
        var best = _turn.Config.ItemArtifacts.Find(gear =>
            gear.BID == plain.BID && gear.Rarity == _turn.Content.Tables.ForgedRarities[plain.BID]
        );
        AddDeal(
            "forge " + recipe.TemplateId,
            TimeToForge,
            [
                .. ToCosts(recipe.Ingredients),
                ToGain(ItemType.ITEM, (best ?? plain).ID, 1),
                (ForgeSeconds, -ForgeRequests.GetMinForgingSeconds(recipe)),
            ]
        );
    }

    /// <summary>Adds a merge with each catalyst, and one without. A failed merge returns one ingredient.</summary>
    void AddMerge(CraftRecipeDto recipe)
    {
        var copy = recipe.Ingredients[0];
        var result = recipe.Result[0];
        foreach (var catalyst in _turn.Config.CatalystTemplates.Prepend(null))
        {
            float boost = 0;
            if (catalyst != null)
            {
                float levelFactor = MergeRules.GetLevelFactor(_turn.Config.GeneralParams, recipe.Level, catalyst.Level);
                boost = MergeRules.GetCatalystBoost(recipe, levelFactor, catalyst.BaseEffectiveChance);
            }
            double chance = MergeRules.GetChance(_turn.Account.CurrentModifiers, recipe, recipe.Level, boost) / 100.0;
            AddCraftVariants(
                $"merge {result.Id} with {catalyst?.Id ?? "nothing"}",
                recipe,
                [
                    .. ToCosts(recipe.Ingredients),
                    .. GetRarityChances(result.Id, GetModifiedChance(merge_rarity_upgrade, recipe), maxUpgrades: 1)
                        .Select(lucky => ToGain(result.Type, lucky.Id, chance * lucky.Chance)),
                    ToGain(copy.Type, copy.Id, 1 - chance),
                    (catalyst?.Id ?? "nothing", catalyst == null ? 0 : -1),
                ]
            );
        }
    }

    /// <summary>Adds each way to finish a craft: waiting, overnight, or at once for gems or a booster.</summary>
    void AddCraftVariants(string name, CraftRecipeDto recipe, List<(string, double)> changes)
    {
        var craft = _turn.StartCraft(recipe);
        long seconds = craft.Record.VisibleEndTime - _turn.UnixNow;
        long wait = Math.Max(seconds - CraftRules.GetFreeSeconds(_turn.Account.CurrentModifiers), 0);
        AddDeal(name, TimeToCraft, [.. changes, (SlotSeconds, -wait)]);
        AddDeal(name + " overnight", TimeToCraft, [.. changes, (OvernightCrafts, -1)]);
        AddDeal(name + " at once", TimeToCraft, [.. changes, .. ToCosts(_turn.GetFinishPrice(craft))]);
        AddDeal(name + " as a beginner", TimeToCraft, [.. changes, (FreeFinishes, -1)]);
        foreach (var stone in _turn.Config.CraftBoosterTemplates)
        {
            double stones = Math.Ceiling(recipe.ProgressNeed / stone.ProgressIncrement);
            AddDeal($"{name} with {stone.Id}", TimeToCraft, [.. changes, (stone.Id, -stones)]);
        }
        _turn.Account.RunningCrafts.Remove(craft);
    }

    /// <summary>Adds the sale of each item, and the use of gear in recipes that accept any gear of its kind.</summary>
    void AddSales()
    {
        foreach (var (id, kind) in _itemTypes)
        {
            var price = ItemPrices.GetSellPrice(_turn.Config, kind, id);
            if (price > 0)
                AddDeal("sell " + id, TimeToSell, (id, -1), (Coins, price));
            if (kind != ItemType.ITEM)
                continue;

            var gear = _turn.Config.ArtifactsMap[id];
            for (var rarity = Rarity.None; rarity <= gear.Rarity; rarity++)
                AddDeal($"use {id}", seconds: 0, (id, -1), (GetGearKey(gear.BID, rarity), 1));
        }
    }

    // ---- costs and gains ----

    double GetModifiedChance(ModifierTargetType type, CraftRecipeDto recipe) =>
        _turn.Account.CurrentModifiers.Modify(type, recipe.HouseType, 0) / 100;

    static string GetGearKey(string baseId, Rarity minRarity) => $"{baseId}, at least {minRarity}";

    static IEnumerable<(string, double)> ToCosts(IEnumerable<ShortItemDto> price) =>
        from part in price ?? []
        let lowest = (part as ShortItemDtoWithRarity)?.MinimalRarity ?? Rarity.None
        select (part.Type == ItemType.BASE_ITEM ? GetGearKey(part.Id, lowest) : part.Id, (double)-part.Value);

    (string, double) ToGain(ItemType type, string id, double count)
    {
        _itemTypes[id] = type;
        return (id, count);
    }

    /// <summary>The rarities that an item can result in, each with its probability.</summary>
    List<(string Id, double Chance)> GetRarityChances(string id, double chance, int maxUpgrades = int.MaxValue)
    {
        var all = new List<(string, double)>();
        double left = 1;
        for (; maxUpgrades > 0 && chance > 0 && _turn.Config.FindNextRarity(id) is { } rarer; maxUpgrades--)
        {
            all.Add((id, left * (1 - chance)));
            left *= chance;
            id = rarer.ID;
        }
        all.Add((id, left));
        return all;
    }

    IEnumerable<(string, double)> GetContents(ShortItemDto good)
    {
        if (good.Type != ItemType.LOOTBOX)
            return [ToGain(good.Type, good.Id, good.Value)];
        _turn.Config.TryGetChestTemplate(good.Id, out var chest);
        var loot = ChestLoot.Parse(chest.PossibleLoot);
        var kinds = loot.Select(entry => entry.Item).OfType<ItemTypeRewardItemDto>().ToList();
        return
        [
            .. loot.Where(entry => entry.Range != null)
                .Select(entry =>
                    ToGain(
                        entry.Item.Type,
                        entry.Item.Id,
                        good.Value * (entry.Range.MinCount + entry.Range.MaxCount) / 2.0
                    )
                ),
            .. from kind in kinds
            let all = _turn.FindGear(kind)
            from gear in all
            select ToGain(ItemType.ITEM, gear.ID, (double)good.Value / kinds.Count / all.Count),
        ];
    }
}
