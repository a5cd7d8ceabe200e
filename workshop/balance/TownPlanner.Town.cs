namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

// Everything that the story does not ask for: citizens, workers, upgrades and better gear.
sealed partial class TownPlanner
{
    const string Bomb = "spell_bomb_01";

    /// <summary>
    /// The number of merges that earns an achievement. Until then, merges have priority over upgrades.
    /// </summary>
    const int MergesForAchievement = 5;
    const int MinBombs = 4;

    void ManageTown(bool isStoryOver)
    {
        foreach (var worker in _account.Workers.FindAll(worker => string.IsNullOrEmpty(worker.WorkBuildId)))
            AssignWorker(worker);
        foreach (var hero in _account.Heroes.FindAll(CanUnlockHero))
            UnlockHero(hero);
        TryReachAll(_account.Trades.Open.ToList(), AnswerTrade);

        bool mergesFirst = _account.Counts.GetValueOrDefault("merged") < MergesForAchievement;
        if (mergesFirst)
            MergeGear();
        BuyImprovements();
        if (!mergesFirst)
            MergeGear();

        if (isStoryOver)
            PursueQuestGoals();
        _account.Heroes.FindAll(hero => hero.IsAvailable).ForEach(isStoryOver ? EquipStrongerGear : EquipRarerGear);
        CraftBombs();
        TrainHero(isStoryOver);
    }

    void AssignWorker(AccountWorkerModel worker)
    {
        var free = _account
            .Houses.Select(house => _config.GetHouseConfig(house.ID))
            .FirstOrDefault(level =>
                level.IsCraftAvailable && _account.GetWorkers(level.Type).Count() < level.SlotLimit
            );
        if (free != null)
            SendRequest(worket_set, new WorkerSlotModel { WorkerId = worker.Id, HouseType = free.Type });
    }

    /// <summary>Buys the cheapest upgrades first, so that something improves every evening.</summary>
    void BuyImprovements()
    {
        var upgrades = new List<(long Price, Func<bool> Pursue)>();
        foreach (var level in _account.Houses.Select(house => _config.GetHouseConfig(house.ID)))
            if (level.UpgradePrices is [_, ..])
                upgrades.Add((level.UpgradePrices.Sum(part => part.Value), () => UpgradeBuilding(level.Type)));
        if (FindNextTechnology() is { } technology)
            upgrades.Add((technology.Price.Sum(part => part.Value), () => ResearchTechnology(technology.Id)));
        TryReachAll(upgrades.OrderBy(upgrade => upgrade.Price), upgrade => upgrade.Pursue());
    }

    /// <summary>
    /// Fulfils a citizen's request if possible. Rejects it otherwise, because only a few can be open at once.
    /// </summary>
    bool AnswerTrade(CityRequestClientView trade)
    {
        var item = trade.Request[0];
        var answer = new ItemRequestUseModel { RequestId = trade.Uid };
        bool isPiece = item.Type is ItemType.ITEM or ItemType.BASE_ITEM;
        switch (trade.RequestType)
        {
            case ItemRequestType.gift when turn.Account.HasRoomFor(item):
                SendRequest(city_request_complete, answer);
                return true;
            case ItemRequestType.buy
                when isPiece && item.Value == 1 && _account.KnowsRecipe(FindRecipe(FindGear(item.Id).ID)?.TemplateId):
                var piece = FindOrCraftGear(FindGear(item.Id).BID, item.MinimalRarity);
                if (piece == null)
                    return AddMissing(item.Id);
                answer.ItemUID = piece.Id;
                SendRequest(city_request_complete, answer);
                return true;
            case ItemRequestType.sell when _plan.MissingIds.Contains(item.Id) && trade.Result.TrueForAll(CanSpare):
                return TryBuy(trade.Result, city_request_complete, answer);
            case ItemRequestType.buy when item.Type == ItemType.COIN:
                if (!TryReserve(item))
                    return false;
                SendPaidRequest([item], city_request_complete, answer);
                return true;
            default:
                SendRequest(city_request_reject, answer);
                return true;
        }
    }

    /// <summary>Whether the player owns this amount, not counting what is set aside for other goals.</summary>
    bool CanSpare(ShortItemDto cost) =>
        _account.CountItems(cost.Id) - _reservedAmounts.GetValueOrDefault(cost.Id) >= cost.Value;

    ItemArtifactDTO FindGear(string id) => _config.ItemArtifacts.Find(item => item.ID == id || item.BID == id);

    /// <summary>The cheapest technology that can be researched, preferably one that the player can pay for.</summary>
    TechnologyTemplateModel FindNextTechnology() =>
        _config
            .TechnologyTemplate.Where(step =>
                step.Level == _account.GetTechnologyLevel(step.Id) + 1
                && _account.MeetsAll(step.Requirements)
                && _account.MeetsAny(step.RequirementsOr)
            )
            .MinBy(step => (!step.Price.TrueForAll(CanSpare), step.Price.Sum(part => part.Value)));

    /// <summary>Replaces the hero's gear by the same items of a higher rarity.</summary>
    void EquipRarerGear(PlayerUnitDto hero)
    {
        foreach (var worn in turn.FindItems(hero.EquippedArtifacts).Select(turn.GetGearTemplate).ToList())
        {
            var rarest = _account
                .Inventory.FindAll(item => IsSpare(item) && turn.GetGearTemplate(item).BID == worn.BID)
                .MaxBy(item => turn.GetGearTemplate(item).Rarity);
            if (rarest != null && turn.GetGearTemplate(rarest).Rarity > worn.Rarity)
                SendRequest(equip_artifact, CreateEquipRequest(hero, rarest));
        }
    }

    /// <summary>
    /// Equips everything that makes the hero stronger without changing his role. A hero without a weapon gets a simple
    /// one first, because otherwise the labyrinth would be closed for all heroes.
    /// </summary>
    void EquipStrongerGear(PlayerUnitDto hero)
    {
        bool hasWeapon = turn.FindItems(hero.EquippedArtifacts)
            .Exists(worn => turn.GetGearTemplate(worn).Slot == ArtifactSlot.MAIN_HAND);
        if (!hasWeapon)
            EquipGear(hero, _config.ItemArtifacts.Find(gear => gear.UnitRole == hero.UnitRole.Id).ID);

        foreach (var piece in _account.Inventory.FindAll(item => IsSpare(item) && !_reservedGear.Contains(item.Id)))
        {
            if (!IsSlotUnlocked(hero, turn.GetGearTemplate(piece).Slot))
                continue;

            // The server returns the hero as he would be with this item.
            var reply = turn.ExecuteRequest<TryOnItemCallbackModel>(try_on_artifact, CreateEquipRequest(hero, piece));
            bool isStronger = reply.Unit.Rating > hero.Rating;
            bool hasSameRole = reply.Unit.UnitRole.Id == hero.UnitRole.Id;
            if (isStronger && hasSameRole)
                SendRequest(equip_artifact, CreateEquipRequest(hero, piece));
        }
    }

    /// <summary>
    /// Spends spare coins on the hero with the lowest level, or after the story on the one with the highest. If nothing
    /// else is missing, the player even fights for these coins.
    /// </summary>
    void TrainHero(bool isStoryOver)
    {
        var hero = _account
            .Heroes.Where(hero => hero.IsAvailable && hero.Level < _account.Limits.HeroMaxLevelLimit)
            .Where(hero => !hero.IsMaxLevel || hero.UpgradeStarPrice.Count > 0)
            .MinBy(hero => isStoryOver ? -hero.Level : hero.Level);
        if (hero == null)
            return;

        var price = hero.IsMaxLevel ? hero.UpgradeStarPrice : hero.UpgradeLevelPrice;
        if (_plan.MissingIds.Count > 0 && !price.TrueForAll(CanSpare))
            return;

        if (AddStarIfNeeded(hero, hero.Level + 1))
            LevelUpHero(hero, hero.Level + 1);
    }

    void CraftBombs()
    {
        if (_account.CountItems(Bomb) < MinBombs && FindRecipe(Bomb) is { } recipe && CanCraftNow(recipe))
            CraftItems(recipe, 1);
    }

    /// <summary>
    /// Replaces common gear that a hero wears, one item at a time: crafts the copies for a merge, and merges them into
    /// a rarer one. Adds a catalyst if there is one, because a merge can fail.
    /// </summary>
    void MergeGear()
    {
        string wornId = _account
            .Heroes.FindAll(hero => hero.IsAvailable)
            .SelectMany(hero => turn.FindItems(hero.EquippedArtifacts))
            .Select(turn.GetGearTemplate)
            .Where(worn =>
                worn.Rarity == Rarity.Common
                && FindRecipe(worn.ID) is { } recipe
                && _account.KnowsRecipe(recipe.TemplateId)
            )
            .Select(worn => worn.ID)
            .FirstOrDefault();
        var merge = _config.CraftRecipes.Find(merge =>
            merge.RecipeType == RecipeTypes.Merge && merge.Ingredients[0].Id == wornId
        );
        if (merge == null || !turn.CanUseRecipe(merge))
            return;
        bool isRunning = _account.RunningCrafts.Exists(craft => turn.FindRecipe(craft) == merge);
        if (isRunning)
            return;

        var copies = _account.Inventory.FindAll(item =>
            IsSpare(item) && item.TemplateId == wornId && !_reservedGear.Contains(item.Id)
        );
        _reservedGear.UnionWith(copies.Select(item => item.Id));
        long missing = merge.Ingredients[0].Value - copies.Count;
        if (missing > 0)
            CraftItems(FindRecipe(wornId), missing);
        else if (_account.RunningCrafts.Count < _account.Limits.CraftSlotLimit)
            SendRequest(
                merge_start,
                new CraftRequestDto
                {
                    CraftId = merge.Id,
                    ItemUIDs = copies.ConvertAll(item => item.Id),
                    CatalystId = _account.Inventory.Find(item => item.Types == ItemType.CATALYST)?.Id,
                }
            );
    }

    /// <summary>Whether a recipe can be crafted at once, without anything that is set aside for other goals.</summary>
    bool CanCraftNow(CraftRecipeDto recipe) =>
        _account.KnowsRecipe(recipe.TemplateId)
        && turn.CanUseRecipe(recipe)
        && _account.RunningCrafts.Count < _account.Limits.CraftSlotLimit
        && recipe.Ingredients.TrueForAll(part => part.Type.IsAmount && CanSpare(part));
}
