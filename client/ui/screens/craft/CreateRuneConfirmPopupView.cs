/*
 * Leads the player to the rune recipes in two steps. GoToCraftScreen sets a flag and asks for the
 * town; when the town node reports its arrival, OnEnterNodeMessageReceive prepares the craft
 * selection and opens the craft screen. The flag links the steps, so other returns to the town
 * open nothing.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Shown if there is no suitable rune. Offers to return to the town and open the laboratory's recipes for runes.
/// </summary>
public sealed class CreateRuneConfirmPopupView : BaseWindow
{
    const string TownNode = "TownScreenNode";

    CraftStorage _craftStorage;
    CacheDataController _cacheDataController;
    bool _IsNeedGoToCraft;

    [Inject]
    void Construct(CraftStorage craftStorage, CacheDataController cache)
    {
        _craftStorage = craftStorage;
        _cacheDataController = cache;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _IsNeedGoToCraft = false;
    }

    public void GoToCraftScreen()
    {
        _IsNeedGoToCraft = true;
        Raise(GO_TO_HOME_SCREEN);
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);
        // Messages for other nodes, and those with isStarted set, are passed over while the flag
        // stays up.
        bool hasReturnedToTown = message is { isStarted: false, Node.Name: TownNode };
        if (!_IsNeedGoToCraft || !hasReturnedToTown)
            return;

        // Cleared before the work, so one request opens the craft screen at most once, even if
        // there is no laboratory.
        _IsNeedGoToCraft = false;
        var laboratory = _craftStorage.GetCraftBuildingData(HousesConst.LABORATORY_HOUSE);
        if (laboratory == null)
            return;

        _craftStorage.SetMergeMode(isMergeModeActive: false);
        // CraftScreenView reads its building from this cache entry when it opens, so it must be
        // set before the screen is requested.
        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_BUILDING_CACHE_NAME, laboratory);
        // Selecting any of the runes opens the group that lists them all.
        var recipes = laboratory.CraftData.CraftItems.Values;
        // Without a rune recipe this is null, and the screen still opens on the laboratory.
        var runeRecipe = recipes.FirstOrDefault(recipe => recipe.MainItemResult is RuneItem);
        if (runeRecipe != null)
            _craftStorage.SelectTargetRecipe(runeRecipe.ItemId);
        Raise(SHOW_CRAFT_SCREEN_NODE);
    }
}
