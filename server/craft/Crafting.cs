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
        turn.UpdateProgress(craft);
        return craft;
    }

    /// <summary>Updates the stored progress of a craft, and then its speed and its end.</summary>
    public static void UpdateProgress(this Turn turn, RunningCraft craft) => turn.AddProgress(craft, work: 0);

    /// <summary>Updates the stored progress of a craft, adds extra work to it, and then updates its speed.</summary>
    public static void AddProgress(this Turn turn, RunningCraft craft, float work)
    {
        var record = craft.Record;
        // In whole seconds, like ProgressTime. Otherwise, each update would count a part of a second twice.
        var elapsed = TimeSpan.FromSeconds(turn.UnixNow - record.ProgressTime);
        float progress = CraftRules.GetProgress(record, craft.Speed, elapsed) + work;
        record.Progress = Math.Min(progress, record.IntermediateProgressNeed);
        record.ProgressTime = turn.UnixNow;

        // Time alone never leads beyond a chain's stop, only extra work. It is kept until the player continues.
        if (craft.HasIntermediateStop())
            craft.WorkAhead += progress - record.Progress;

        craft.Speed = GetSpeed(turn, craft);
        float secondsLeft = CraftRules.GetSeconds(record.TotalProgressNeed - record.Progress, craft.Speed);
        record.VisibleEndTime = turn.UnixNow + Math.Max(CraftRules.RoundUpSeconds(secondsLeft), 0);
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
        var recipe = turn.FindRecipe(craft);
        if (recipe == null)
            return []; // the tables no longer contain it, so the craft counts as finished

        var modifiers = turn.Account.CurrentModifiers;
        int secondsLeft = GetSecondsUntil(turn, craft, craft.Record.TotalProgressNeed);
        bool isTutorialOver = turn.Account.MeetsAll(turn.Account.Limits.TutorFinishMission);
        return recipe.SpeedUpCost.ConvertAll(pricePerHour =>
            pricePerHour.WithValue(
                CraftRules.GetSpeedUpPrice(modifiers, secondsLeft, pricePerHour.Value, isTutorialOver)
            )
        );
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
            turn.UpdateProgress(craft);
            turn.Refresh(RemoteEventName.player_state_craft_slots);
        }
    }

    static bool IsProgressDone(Turn turn, RunningCraft craft) =>
        GetSecondsUntil(turn, craft, craft.Record.IntermediateProgressNeed) is >= 0 and <= ToleranceSeconds;

    static int GetSecondsUntil(Turn turn, RunningCraft craft, float targetProgress)
    {
        var elapsed = turn.Now - DateTimeOffset.FromUnixTimeSeconds(craft.Record.ProgressTime);
        float progress = CraftRules.GetProgress(craft.Record, craft.Speed, elapsed);
        return CraftRules.RoundUpSeconds(CraftRules.GetSeconds(targetProgress - progress, craft.Speed));
    }

    /// <summary>The speed of a craft. All steps of a chain have the speed of its last craft.</summary>
    static double GetSpeed(Turn turn, RunningCraft craft)
    {
        var recipe = turn.FindRecipe(craft);
        if (recipe == null)
            return 0;

        // The client also calculates with level 0 for materials, because it shows them without a level.
        bool isMaterial = turn.Config.GetCurrencyConfig(recipe.Result[0].Id) is { Type: not CurrencyType.Spell };
        int level = isMaterial ? 0 : recipe.Level;
        int efficiency = turn.Account.FindHouse(recipe.HouseType)?.CraftEffective ?? 0;
        double speed = CraftRules.GetSpeed(turn.Account.CurrentModifiers, recipe, level, efficiency);
        // No craft is shorter than MinCraftSeconds, however little work it is.
        return CraftRules.LimitSpeed(speed, craft.Record.TotalProgressNeed);
    }
}
