namespace Korvo.Game.DTO;

using Korvo.Game.Player;

/// <summary>Something that is shown like an item, mostly as a reward, but is never part of the inventory.</summary>
public abstract class ShownItem(ItemContext context) : ItemBase(context)
{
    public override long BaseItemCount { get; set; }
    public override string ItemIcon => null;
    public override Rarity ItemRarity => Rarity.None;
    public override string Uid => null;
    public override string ItemId => null;
    public override string MainCategory => null;
    public override string SubCatagory => null;
    public override bool IsVisible => false;
    public override int ItemLevel => 0;
    public override string ItemNameLocalized => null;
    public override string LocalizedDescription => null;
}
