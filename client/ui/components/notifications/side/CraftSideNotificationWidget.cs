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
        var (first, second, text) = record switch
        {
            CraftNotificationData { NotificationTipe: CraftNotificationType.IncreasedCount, Item: var item } => (
                GetIcon(item),
                GetIcon(item),
                record.Text
            ),
            CraftNotificationData { NotificationTipe: CraftNotificationType.IncreasedRarity, Item: { } item } => (
                item.ItemIconSmall,
                "",
                Settings.GetNotificationRarityText(item.ItemRarity)
            ),
            GrindDoubleRewardNotificationData doubled => (DoubledIcon, GetIcon(doubled.Item), record.Text),
            IncreasedRarityByInvestmentNotificationData rarer => (RarerIcon, rarer.Item?.ItemIconSmall, record.Text),
            _ => ("", "", ""),
        };
        ShowPicture(_imageComponent, first);
        ShowPicture(_imageComponent2, second);
        _textComponent.SetText(text);
    }

    static string GetIcon(ItemBase item) => item?.ItemType == ItemType.ITEM ? item.ItemIconSmall : item?.ItemIcon;

    static void ShowPicture(ImageComponent image, string key)
    {
        image.Object.SetActive(!string.IsNullOrEmpty(key));
        if (image.Object.ActiveSelf)
            image.SetOutput(key);
    }
}
