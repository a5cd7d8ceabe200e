/*
 * Draws either a plain upgrade icon or an item on a background. The two exclude each other, so
 * ShowIcon and ShowItem each switch one object off and the other on. SetData chooses between them
 * by the kind of upgrade in a mastery reward, and uses the item form for a doubled reward.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows what a new mastery level brings: an icon, or a new item on the background for its rarity.</summary>
public sealed class MasteringSideNotificationWidget : SideNotificationWidget
{
    [Authored("sign")]
    SceneObject _simpleUpgradeObject;

    [Authored]
    ImageComponent _upgradeIcon;

    [Authored]
    ImageComponent _newItemBackground;

    [Authored]
    ImageComponent _newItemIcon;

    [Authored("made")]
    UniversalTextComponent _masteredItem;

    [Authored("words")]
    UniversalTextComponent _textComponent;

    public override void SetData(BaseSideNotificationData record)
    {
        // A mastery record without a reward matches neither branch and, like a record of another
        // class, leaves the widget as it was.
        if (record is MasteringSideNotificationData { MasteringRewardData: { } mastered })
        {
            var upgrade = mastered.CurrentRecipeUpgrade;
            _masteredItem.SetText(mastered.MasteredItem?.ItemNameLocalized);
            // Another kind of upgrade, or a RarityRecipeUpgrade without a new item, leaves the
            // picture unchanged, while the texts are still updated.
            if (upgrade is SimpleRecipeUpgrade simple)
                ShowIcon(simple.MainIcon);
            else if (upgrade is UnlockRecipeUpgrade unlock)
                ShowIcon(unlock.RecipeTypeIcon);
            else if (upgrade is RarityRecipeUpgrade { NewItem: { } item })
                ShowItem(item, item.ItemRarity);
            _textComponent.SetText(upgrade.DescriptionKey); // Already translated, despite the name.
        }
        else if (record is GrindDoubleRewardNotificationData doubled)
        {
            ShowItem(doubled.Item, Rarity.None);
            _textComponent.SetText(doubled.Text);
        }
    }

    void ShowIcon(string picture)
    {
        _newItemBackground.Object.SetActive(false);
        _simpleUpgradeObject.SetActive(true);
        _upgradeIcon.SetOutput(picture);
    }

    /// <summary>
    /// The item must not be null, because its icon is read without a check. The rarity is a
    /// separate argument because it only picks the background: a doubled reward passes Rarity.None,
    /// whatever rarity its item has.
    /// </summary>
    void ShowItem(ItemBase item, Rarity rarity)
    {
        _simpleUpgradeObject.SetActive(false);
        _newItemBackground.Object.SetActive(true);
        _newItemBackground.SetOutput(Settings.GetBackgroundAsset(UISettings.BackgroundTypes.ItemMedium, rarity));
        _newItemIcon.SetOutput(item.ItemIcon);
    }
}
