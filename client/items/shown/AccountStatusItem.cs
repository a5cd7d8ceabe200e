namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>
/// A bonus for the whole account, such as premium. Its name and icon are in the config of the currencies. If they are
/// missing there, they are empty.
/// </summary>
public abstract class AccountStatusItem : ShownItem
{
    readonly CurrencyConfig _visualConfig;

    protected AccountStatusItem(long count, CurrencyConfig visualConfig, ItemContext context)
        : base(context)
    {
        ItemCount = count;
        _visualConfig = visualConfig;
    }

    /// <summary>In seconds; 0 for a bonus that lasts as long as an event.</summary>
    public virtual long Duration => 0;
    public override string AmountText =>
        Duration > 0 ? FormattedTextDataView.WriteTime(TimeSpan.FromSeconds(Duration)) : base.AmountText;
    public override string ItemIcon => $"{_visualConfig?.Icon}";
    public override string ItemIconSmall => $"{_visualConfig?.IconSmall}";
    public override Rarity ItemRarity => Rarity.Mythic;
    public override string Uid => "";
    public override string ItemId => _visualConfig?.VisualId ?? "";
    public override string MainCategory => "";
    public override string SubCatagory => "";
    public override int ItemLevel => -1;
    public override string ItemNameLocalized => GetNameOrId(_visualConfig?.Name);
    public override string LocalizedDescription => GetText(_visualConfig?.Description);
}
