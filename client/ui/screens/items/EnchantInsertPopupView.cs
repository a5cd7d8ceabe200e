/*
 * Hands the selected item and the player's choice to the enchantments controller, which holds the
 * selection and carries out the insertion. The window adapts its height to whether the item
 * already has an enchantment.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets the player put one of the suitable enchantments on the selected item.</summary>
public sealed class EnchantInsertPopupView : InsertPopupView
{
    [Authored]
    RectTransform _contentRect;

    [Authored]
    float _heightWithEnchant = 1060;

    [Authored]
    float _heightWithoutEnchant = 900;

    EnchantsController _enchantsController;

    [Inject]
    void Construct(EnchantsController enchantsController) => _enchantsController = enchantsController;

    public void InsertEnchant() =>
        Insert(
            _enchantsController.InsertCurrentEnchant,
            "notifications.inserting_enchant_complete",
            PROFILE_UPDATE_UNIT
        );

    public override void PrepareShow()
    {
        // Anything but an artifact becomes null here. The controller is still told, which replaces
        // its previous artifact, and the height is the one without an enchantment.
        var artifact = _cacheDataController.GetData<ItemBase>(UIConst.SELECTED_ITEM_CACHE_NAME) as ItemArtifact;
        _enchantsController.SelectArtifact(artifact);
        float height = artifact is { IsHaveEnchant: true } ? _heightWithEnchant : _heightWithoutEnchant;
        _contentRect.SizeDelta = _contentRect.SizeDelta with { Y = height };
        base.PrepareShow();
    }

    protected override void Select(int index)
    {
        // The controller decides what an index selects, so the selection is compared before and
        // after. Choosing the same enchantment again raises no message.
        var before = _enchantsController.SelectedEnchant;
        _enchantsController.SelectEnchant(index);
        if (_enchantsController.SelectedEnchant != before)
            Raise(SELECTED_ENCHANT_CHANGED);
    }
}
