namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using Korvo.MiniGame;

// Other ways of crafting the recipe: by hand at the forge, or as a chain of crafts.
public partial class CraftItem
{
    public bool IsMinigameCheckboxEnabled;

    CraftDetailedInfo _craftDetailedInfo;
    int _lastFrameCount = -1;

    public MiniGameRequestEntity MiniGame => _services.MiniGameStorage.TryGetData(ItemId);
    public bool IsMiniGameAvailable => MiniGame != null;

    /// <summary>
    /// Whether the recipe is crafted by hand at the forge. The first craft of a recipe always is, if the forge offers
    /// it.
    /// </summary>
    public bool IsNeedShowMinigameCard =>
        IsMiniGameAvailable && (IsMinigameCheckboxEnabled || RecipeUpgradesData.CurrentProgress == 0);

    [Unused]
    public bool IsNeedShowManualCheckbox => IsMiniGameAvailable && !IsMinigameCheckboxEnabled;
    public bool IsNeedShowManualCheckboxForMinigameCard => RecipeUpgradesData.CurrentProgress != 0;
    public bool IsSuperPremAvailable => GetIsSuperPremAvailable() && !IsNeedShowMinigameCard;

    public CraftWay Way
    {
        get
        {
            if (!IsRequirementsComplete)
                return CraftWay.Locked;
            if (RecipeType == RecipeTypes.Merge)
                return IsAffordable ? CraftWay.Merge : CraftWay.MergeLacking;
            if (IsAffordable)
                return CraftWay.Ready;
            return GetWayForMissingIngredients();
        }
    }

    /// <summary>
    /// The duration of the craft in seconds. If a chain is offered, this includes the time for the missing ingredients.
    /// </summary>
    public int TimeOfWay =>
        Way == CraftWay.Chain && !IsNeedShowMinigameCard
            ? GetCraftTime(CraftProgressNeed + CreatePlan().PlanIntermediateWork())
            : CraftTime;

    public bool IsAffordable => _services.ArtifactsStorage.IsHaveItems(PriceItems, compareVisualIdForArtifacts: false);

    ManualCraftCheckboxesStorage Checkboxes => _services.CraftStorage.ManualCraftCheckboxesStorage;

    public void ManualCraftCheckboxClick()
    {
        IsMinigameCheckboxEnabled = !IsMinigameCheckboxEnabled;
        Checkboxes.SaveStatus(ItemId, IsMinigameCheckboxEnabled);
    }

    /// <summary>
    /// Whether a chain is offered, which requires super premium. Checks the ingredients at most once per frame, and not
    /// yet in the first call, which returns false.
    /// </summary>
    public bool GetIsSuperPremAvailable()
    {
        if (_craftDetailedInfo == null)
        {
            _craftDetailedInfo = _services.DetailedInfoFactory.Create();
            _craftDetailedInfo.SetCraftItem(this);
        }
        else if (_lastFrameCount != Clock.FrameCount)
        {
            _craftDetailedInfo.DetectIsSimpleCraft();
            _lastFrameCount = Clock.FrameCount;
        }

        // If battles can bring everything that is missing, no chain is needed.
        return !_craftDetailedInfo.IsSimpleCraft && !_craftDetailedInfo.IsNeedStartAutoBattle;
    }

    CraftWay GetWayForMissingIngredients()
    {
        var plan = CreatePlan();
        plan.DetectIsSimpleCraft();
        if (plan.IsNeedStartAutoBattle)
            return CraftWay.Grind;
        return plan.IsSimpleCraft ? CraftWay.Lacking : CraftWay.Chain;
    }

    CraftDetailedInfo CreatePlan()
    {
        var plan = _services.DetailedInfoFactory.Create();
        plan.SetCraftItem(this);
        return plan;
    }
}
