namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;

/// <summary>
/// A dye or a pattern, which is used up when it is applied. If the id of its record is empty, this is an entry of the
/// catalogue, and its count is the number that the player owns.
/// </summary>
public abstract class ItemPaint(InventoryItemDto record, ItemContext context, ArtifactsStorage artifactsStorage)
    : ItemLook(record, context, artifactsStorage)
{
    protected const string DEFAULT_LOOK = "default";

    public override Rarity ItemRarity => Rarity.None;
    public override bool IsVisible => true;

    public override long BaseItemCount
    {
        get
        {
            if (IsWithoutServerData)
                return 0;
            if (string.IsNullOrEmpty(First.Id))
                return _artifactsStorage.GetItemCountByTemplate(ItemId);
            return First.Count;
        }
        set => First?.Count = value;
    }

    public bool IsNeedShowApplyPrice => ItemCount < 1 && !_isMarked;

    protected override long OwnedCount => ItemCount;
}
