/*
 * Turns a notification record into two icons and a text. SetData picks a case by the class of the
 * record and, for CraftNotificationData, also by its type. Each case goes through Show, which
 * writes all three components, so nothing from an earlier record remains when the widget is used
 * again.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows a lucky result, such as a doubled reward, with one or two images.</summary>
public sealed class CraftSideNotificationWidget : SideNotificationWidget
{
    const string DoubledIcon = "icon_recipe_upgrade_number";
    const string RarerIcon = "rarity_icn_investment";

    [Authored("first")]
    ImageComponent _imageComponent;

    [Authored("second")]
    ImageComponent _imageComponent2;

    [Authored("words")]
    UniversalTextComponent _textComponent;

    public override void SetData(BaseSideNotificationData record)
    {
        switch (record)
        {
            // A null item matches here too, and both icon names are then null.
            case CraftNotificationData { NotificationTipe: CraftNotificationType.IncreasedCount, Item: var item }:
                // The same icon twice, because the result was doubled.
                Show(GetDoubledItemIcon(item), GetDoubledItemIcon(item), record.Text);
                break;
            // Requires an item, because its icon and rarity are read without a check; a record
            // without one ends in the default case. The text is made from the rarity, not taken
            // from the record.
            case CraftNotificationData { NotificationTipe: CraftNotificationType.IncreasedRarity, Item: { } item }:
                Show(item.ItemIconSmall, secondIcon: "", Settings.GetNotificationRarityText(item.ItemRarity));
                break;
            // This case and the next one go by class alone, whatever NotificationTipe holds.
            case GrindDoubleRewardNotificationData doubled:
                Show(DoubledIcon, GetDoubledItemIcon(doubled.Item), record.Text);
                break;
            case IncreasedRarityByInvestmentNotificationData rarer:
                Show(RarerIcon, rarer.Item?.ItemIconSmall, record.Text);
                break;
            default:
                Show(firstIcon: "", secondIcon: "", text: "");
                break;
        }
    }

    void Show(string firstIcon, string secondIcon, string text)
    {
        _imageComponent.UpdateIcon(firstIcon);
        _imageComponent2.UpdateIcon(secondIcon);
        _textComponent.SetText(text);
    }

    /// <summary>
    /// For a null item the comparison is false, so the second branch runs and returns null.
    /// </summary>
    static string GetDoubledItemIcon(ItemBase item) =>
        item?.ItemType == ItemType.ITEM ? item.ItemIconSmall : item?.ItemIcon;
}
