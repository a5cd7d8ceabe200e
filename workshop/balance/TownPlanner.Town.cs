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
    /// Merges have priority over upgrades until the player has done this many, which earns an achievement.
    /// </summary>
    const int EagerMerges = 5;
    const int BombsAtHand = 4;

    void ManageTown(bool isStoryOver)
    {
        foreach (var worker in _me.Workers.FindAll(worker => string.IsNullOrEmpty(worker.WorkBuildId)))
            AssignWorker(worker);
        foreach (var hero in _me.Heroes.FindAll(CanJoin))
            UnlockHero(hero);
        TryEach(_me.Trades.Open.ToList(), AnswerTrade);
        bool isKeen = _me.Counts.GetValueOrDefault("merged") < EagerMerges;
        if (isKeen)
            MergeGear();
        BuyImprovements();
        if (!isKeen)
            MergeGear();
        if (isStoryOver)
            PursueQuestGoals();
        _me.Heroes.FindAll(hero => hero.IsAvailable).ForEach(isStoryOver ? EquipStrongerGear : EquipRarerGear);
        CraftBombs();
        TrainHero(isStoryOver);
    }

    void AssignWorker(AccountWorkerModel worker)
    {
        var free = _me
            .Houses.Select(house => _config.GetHouseConfig(house.ID))
            .FirstOrDefault(level => level.IsCraftAvailable && _me.GetWorkers(level.Type).Count() < level.SlotLimit);
        if (free != null)
            SendRequest(worket_set, new WorkerSlotModel { WorkerId = worker.Id, HouseType = free.Type });
    }

    /// <summary>Buys the cheapest upgrades first, so that something improves every evening.</summary>
    void BuyImprovements()
    {
        var wishes = new List<(long Price, Func<bool> Pursue)>();
        foreach (var level in _me.Houses.Select(house => _config.GetHouseConfig(house.ID)))
            if (level.UpgradePrices is [_, ..])
                wishes.Add((level.UpgradePrices.Sum(part => part.Value), () => UpgradeBuilding(level.Type)));
        if (FindNextTechnology() is { } lesson)
            wishes.Add((lesson.Price.Sum(part => part.Value), () => Research(lesson.Id)));
        TryEach(wishes.OrderBy(wish => wish.Price), wish => wish.Pursue());
    }

    /// <summary>
    /// Fulfils a citizen's request if possible. Rejects it otherwise, because only a few can be open at once.
    /// </summary>
    bool AnswerTrade(CityRequestClientView trade)
    {
        var thing = trade.Request[0];
        var answer = new ItemRequestUseModel { RequestId = trade.Uid };
        bool isPiece = thing.Type is ItemType.ITEM or ItemType.BASE_ITEM;
        switch (trade.RequestType)
        {
            case ItemRequestType.gift when turn.HasStorageFor(thing):
                SendRequest(city_request_complete, answer);
                return true;
            case ItemRequestType.buy
                when isPiece && thing.Value == 1 && _me.KnowsRecipe(FindRecipe(FindGear(thing.Id).ID)?.TemplateId):
                if (FindOrCraftGear(FindGear(thing.Id).BID, thing.MinimalRarity) is not { } piece)
                    return ReportMissing(thing.Id);
                answer.ItemUID = piece.Id;
                SendRequest(city_request_complete, answer);
                return true;
            case ItemRequestType.sell when _report.Missing.Contains(thing.Id) && trade.Result.TrueForAll(CanSpare):
                return TryBuy(trade.Result, city_request_complete, answer);
            case ItemRequestType.buy when thing.Type == ItemType.COIN:
                return TryReserve(thing) && Sell();
            default:
                SendRequest(city_request_reject, answer);
                return true;
        }

        bool Sell()
        {
            Pay([thing], city_request_complete, answer);
            return true;
        }
    }

    /// <summary>Whether the player owns this amount, not counting what is set aside for other goals.</summary>
    bool CanSpare(ShortItemDto part) => _me.CountItems(part.Id) - _setAside.GetValueOrDefault(part.Id) >= part.Value;

    ItemArtifactDTO FindGear(string id) => _config.ItemArtifacts.Find(item => item.ID == id || item.BID == id);

    /// <summary>The cheapest technology that can be researched, preferably one that the player can pay for.</summary>
    TechnologyTemplateModel FindNextTechnology() =>
        _config
            .TechnologyTemplate.Where(step =>
                step.Level == _me.GetTechnologyLevel(step.Id) + 1
                && _me.MeetsAll(step.Requirements)
                && _me.MeetsAny(step.RequirementsOr)
            )
            .MinBy(step => (!step.Price.TrueForAll(CanSpare), step.Price.Sum(part => part.Value)));

    /// <summary>Replaces the hero's gear by the same items of a higher rarity.</summary>
    void EquipRarerGear(PlayerUnitDto hero)
    {
        foreach (var worn in turn.FindItems(hero.EquippedArtifacts).Select(turn.GetGearTemplate).ToList())
        {
            var alike = _me.Inventory.FindAll(item => IsSpare(item) && turn.GetGearTemplate(item).BID == worn.BID);
            var finest = alike.MaxBy(item => turn.GetGearTemplate(item).Rarity);
            if (finest == null || turn.GetGearTemplate(finest).Rarity <= worn.Rarity)
                continue;
            SendRequest(equip_artifact, CreateEquipRequest(hero, finest));
        }
    }

    /// <summary>
    /// Equips everything that makes the hero stronger without changing his role. A hero without a weapon gets a simple
    /// one first, because otherwise the labyrinth would be closed for all heroes.
    /// </summary>
    void EquipStrongerGear(PlayerUnitDto hero)
    {
        if (
            !turn.FindItems(hero.EquippedArtifacts)
                .Exists(worn => turn.GetGearTemplate(worn).Slot == ArtifactSlot.MAIN_HAND)
        )
            EquipGear(hero, _config.ItemArtifacts.Find(gear => gear.UnitRole == hero.UnitRole.Id).ID);
        foreach (var piece in _me.Inventory.FindAll(item => IsSpare(item) && !_keptPieces.Contains(item.Id)))
            if (
                IsSlotUnlocked(hero, turn.GetGearTemplate(piece).Slot)
                && turn.ExecuteRequest(try_on_artifact, CreateEquipRequest(hero, piece))
                    is TryOnItemCallbackModel { Unit: var dressed }
                && dressed.Rating > hero.Rating
                && dressed.UnitRole.Id == hero.UnitRole.Id
            )
                SendRequest(equip_artifact, CreateEquipRequest(hero, piece));
    }

    /// <summary>
    /// Spends spare coins on the hero with the lowest level, or after the story on the one with the highest. If nothing
    /// else is missing, the player even fights for these coins.
    /// </summary>
    void TrainHero(bool isStoryOver)
    {
        var hero = _me
            .Heroes.Where(hero => hero.IsAvailable && hero.Level < _me.Limits.HeroMaxLevelLimit)
            .Where(hero => !hero.IsMaxLevel || hero.UpgradeStarPrice.Count > 0)
            .MinBy(hero => isStoryOver ? -hero.Level : hero.Level);
        if (hero == null)
            return;
        var price = hero.IsMaxLevel ? hero.UpgradeStarPrice : hero.UpgradeLevelPrice;
        if (_report.Missing.Count > 0 && !price.TrueForAll(CanSpare))
            return;
        if (AddStar(hero, hero.Level + 1))
            LevelUpHero(hero, hero.Level + 1);
    }

    void CraftBombs()
    {
        if (_me.CountItems(Bomb) < BombsAtHand && FindRecipe(Bomb) is { } recipe && CanCraftNow(recipe))
            CraftItems(recipe, 1);
    }

    /// <summary>
    /// Replaces common gear that a hero wears, one item at a time: crafts the copies for a merge, and merges them into
    /// a rarer one. Adds a catalyst if there is one, because a merge can fail.
    /// </summary>
    void MergeGear()
    {
        var plain = _me
            .Heroes.FindAll(hero => hero.IsAvailable)
            .SelectMany(hero => turn.FindItems(hero.EquippedArtifacts))
            .Select(turn.GetGearTemplate)
            .Where(worn =>
                worn.Rarity == Rarity.Common && FindRecipe(worn.ID) is { } recipe && _me.KnowsRecipe(recipe.TemplateId)
            )
            .Select(worn => worn.ID)
            .FirstOrDefault();
        var merge = _config.CraftRecipes.Find(merge =>
            merge.RecipeType == RecipeTypes.Merge && merge.Ingredients[0].Id == plain
        );
        if (
            merge == null
            || !turn.CanUseRecipe(merge)
            || _me.RunningCrafts.Exists(craft => turn.FindRecipe(craft) == merge)
        )
            return;
        var copies = _me.Inventory.FindAll(item =>
            IsSpare(item) && item.TemplateId == plain && _keptPieces.Add(item.Id)
        );
        long missing = merge.Ingredients[0].Value - copies.Count;
        if (missing > 0)
            CraftItems(FindRecipe(plain), missing);
        else if (_me.RunningCrafts.Count < _me.Limits.CraftSlotLimit)
            SendRequest(
                merge_start,
                new CraftRequestDto
                {
                    CraftId = merge.Id,
                    ItemUIDs = copies.ConvertAll(item => item.Id),
                    CatalystId = _me.Inventory.Find(item => item.Types == ItemType.CATALYST)?.Id,
                }
            );
    }

    /// <summary>Whether a recipe can be crafted at once, without anything that is set aside for other goals.</summary>
    bool CanCraftNow(CraftRecipeDto recipe) =>
        _me.KnowsRecipe(recipe.TemplateId)
        && turn.CanUseRecipe(recipe)
        && _me.RunningCrafts.Count < _me.Limits.CraftSlotLimit
        && recipe.Ingredients.TrueForAll(part => part.Type.IsAmount && CanSpare(part));
}
