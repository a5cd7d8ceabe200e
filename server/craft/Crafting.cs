namespace Korvo.LocalServer;

/// <summary>
/// Starts crafts and calculates their progress. No timers are needed: a craft stores its progress at a certain time and
/// its speed since then. Both are updated whenever the speed may have changed.
/// </summary>
public static class Crafting
{
    /// <summary>The client estimates the server's time. The estimate can be ahead by this many seconds.</summary>
    const int ToleranceSeconds = 1;

    /// <summary>
    /// Returns the player's version of a recipe, with the improvements from his mastery. The id can be that of any
    /// version. Merges need not be learned.
    /// </summary>
    public static CraftRecipeDto GetUsableRecipe(this Turn turn, string id, RecipeTypes type)
    {
        var recipe = turn.Config.CraftRecipesMap.GetValueOrDefault(id ?? "");
        if (type != RecipeTypes.Merge)
            recipe = turn.Account.GetKnownRecipes().FirstOrDefault(known => known.TemplateId == recipe?.TemplateId);
        turn.Require(recipe?.RecipeType == type, "error_recipe_unknown");
        turn.Require(turn.CanUseRecipe(recipe), "error_requirements");
        return recipe;
    }

    public static bool CanUseRecipe(this Turn turn, CraftRecipeDto recipe) =>
        turn.Account.FindHouse(recipe.HouseType) is { } house
        && turn.Config.GetHouseConfig(house.ID).IsCraftAvailable
        && turn.Account.MeetsAll(recipe.UsageRequirements);

    /// <summary>Checks the items that the player has selected to pay with, and returns their ids.</summary>
    public static HashSet<string> GetChosenItemIds(this Turn turn, List<string> uids)
    {
        var items = (uids ?? []).Distinct().Select(turn.Account.GetItem).ToList();
        turn.Require(!items.Exists(item => item.Locked), "error_item_locked");
        turn.Require(!items.Exists(item => item.Status == ItemStatus.EQUIPPED), "error_item_worn");
        turn.Require(!items.Exists(turn.IsSpellInBattle), "error_spell_in_battle");
        return [.. items.Select(item => item.Id)];
    }

    /// <summary>Starts a craft in a free slot. The caller has to take the price.</summary>
    public static RunningCraft StartCraft(this Turn turn, CraftRecipeDto recipe)
    {
        turn.Require(turn.Account.RunningCrafts.Count < turn.Account.Limits.CraftSlotLimit, "error_no_free_slot");
        var craft = new RunningCraft
        {
            Record = new()
            {
                Uid = turn.Account.CreateUid(),
                CraftId = recipe.Id,
                HouseType = recipe.HouseType,
                ProgressTime = turn.UnixNow,
                TotalProgressNeed = recipe.ProgressNeed,
                IntermediateProgressNeed = recipe.ProgressNeed,
            },
        };
        turn.Account.RunningCrafts.Add(craft);
        turn.AddProgress(craft, 0);
        return craft;
    }

    /// <summary>Updates the stored progress of a craft, adds extra work to it, and then updates its speed.</summary>
    public static void AddProgress(this Turn turn, RunningCraft craft, float work)
    {
        var record = craft.Record;
        float progress =
            CraftRules.GetProgress(record, craft.Speed, TimeSpan.FromSeconds(turn.UnixNow - record.ProgressTime))
            + work;
        record.Progress = Math.Min(progress, record.IntermediateProgressNeed);
        record.ProgressTime = turn.UnixNow;
        if (craft.HasIntermediateStop())
            craft.WorkAhead += progress - record.Progress;
        craft.Speed = GetSpeed(turn, craft);
        int seconds = CraftRules.RoundUpSeconds(
            CraftRules.GetSeconds(record.TotalProgressNeed - record.Progress, craft.Speed)
        );
        record.VisibleEndTime = turn.UnixNow + Math.Max(seconds, 0);
    }

    /// <summary>The recipe of a craft; null when the tables no longer have it.</summary>
    public static CraftRecipeDto? FindRecipe(this Turn turn, RunningCraft craft) =>
        turn.Config.CraftRecipesMap.GetValueOrDefault(craft.Record.CraftId);

    /// <summary>Whether a craft is finished. Also true if its recipe no longer exists.</summary>
    public static bool IsCraftDone(this Turn turn, RunningCraft craft) =>
        turn.FindRecipe(craft) == null || !craft.HasIntermediateStop() && IsProgressDone(turn, craft);

    public static bool IsAtIntermediateStop(this Turn turn, RunningCraft craft) =>
        craft.HasIntermediateStop() && IsProgressDone(turn, craft);

    /// <summary>The price to finish a craft now, including the work after a chain's stop.</summary>
    public static List<ShortItemDto> GetFinishPrice(this Turn turn, RunningCraft craft)
    {
        var modifiers = turn.Account.CurrentModifiers;
        var seconds = GetSecondsUntil(turn, craft, craft.Record.TotalProgressNeed);
        bool isTutorialOver = turn.Account.MeetsAll(turn.Account.Limits.TutorFinishMission);
        return turn.FindRecipe(craft)
                ?.SpeedUpCost.ConvertAll(pricePerHour =>
                    pricePerHour.WithValue(
                        CraftRules.GetSpeedUpPrice(modifiers, seconds, pricePerHour.Value, isTutorialOver)
                    )
                )
            ?? [];
    }

    [EventHandler]
    static void OnModifiersChanged(Turn turn, ModifiersChanged changed) => UpdateSpeeds(turn);

    [EventHandler]
    static void OnEfficiencyChanged(Turn turn, EfficiencyChanged changed) => UpdateSpeeds(turn);

    /// <summary>Updates the speeds, because the tables may have changed since the player's last visit.</summary>
    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => UpdateSpeeds(turn);

    static void UpdateSpeeds(Turn turn)
    {
        foreach (var craft in turn.Account.RunningCrafts.Where(craft => craft.Speed != GetSpeed(turn, craft)))
        {
            turn.AddProgress(craft, 0);
            turn.Refresh(RemoteEventName.player_state_craft_slots);
        }
    }

    static bool IsProgressDone(Turn turn, RunningCraft craft) =>
        GetSecondsUntil(turn, craft, craft.Record.IntermediateProgressNeed) is >= 0 and <= ToleranceSeconds;

    static int GetSecondsUntil(Turn turn, RunningCraft craft, float targetProgress)
    {
        float progress = CraftRules.GetProgress(
            craft.Record,
            craft.Speed,
            turn.Now - DateTimeOffset.FromUnixTimeSeconds(craft.Record.ProgressTime)
        );
        return CraftRules.RoundUpSeconds(CraftRules.GetSeconds(targetProgress - progress, craft.Speed));
    }

    /// <summary>The speed of a craft. All steps of a chain have the speed of its last craft.</summary>
    static double GetSpeed(Turn turn, RunningCraft craft)
    {
        if (turn.FindRecipe(craft) is not { } recipe)
            return 0;
        bool isMaterial = turn.Config.GetCurrencyConfig(recipe.Result[0].Id) is { Type: not CurrencyType.Spell };
        double speed = CraftRules.GetSpeed(
            turn.Account.CurrentModifiers,
            recipe,
            isMaterial ? 0 : recipe.Level,
            turn.Account.FindHouse(recipe.HouseType)?.CraftEffective ?? 0
        );
        return CraftRules.LimitSpeed(speed, craft.Record.TotalProgressNeed);
    }
}
