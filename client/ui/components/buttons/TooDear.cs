namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Replaces a button whose price the player cannot pay. If a missing material can be crafted, a click opens its recipe.
/// Otherwise a message explains how to get the materials, and offers to open the shop.
/// </summary>
public sealed class TooDear : AbstractDataView
{
    [Authored("craft")]
    SceneObject _craftButton;

    [Authored("gather")]
    SceneObject _gatherButton;

    /// <summary>True in a popup: the popup closes first, and then the screen below it opens the shop.</summary>
    [Authored("inPopup")]
    bool _isInPopup;
    IGoal _goal;
    CraftItem _recipe;
    Player _player;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(Player player, UIMessenger uiMessenger)
    {
        _player = player;
        _uiMessenger = uiMessenger;
    }

    protected override void SetOutput(object obj)
    {
        _goal = obj as IGoal;
        var missing = _goal?.GoalPrice == null ? [] : NextGoal.Create(_goal, _player.PlayerCurrencies).Missing;
        _recipe = missing
            .OfType<PlayerCurrency>()
            .Select(part => _player.CraftStorage.FindRecipeFor(part.ItemId))
            .FirstOrDefault(recipe => recipe != null);

        // If nothing is missing, this whole object is hidden.
        _craftButton.SetActive(_recipe != null);
        _gatherButton.SetActive(_recipe == null);
    }

    void Craft()
    {
        _player.CraftStorage.SelectTargetRecipe(_recipe.ItemId);
        _player.CraftGoal = _goal;
        _uiMessenger.Raise(SHOW_CRAFT_SCREEN_NODE);
    }

    void Gather() =>
        DialogWindow.Instance.ShowNotEnoughResourcesError(
            "dialogue.no_resources_title",
            "building.too_dear_text",
            onOk: GoToShop,
            onCancel: null,
            UIConst.SHOP_CATEGORY_CURRENCY_ID
        );

    void GoToShop()
    {
        if (!_isInPopup)
        {
            _uiMessenger.Raise(SHOW_SHOP_SCREEN_VIEW);
            return;
        }

        _uiMessenger.Raise(NEED_GO_TO_SHOP);
        GameEventMessage.SendBack(Object);
    }
}
