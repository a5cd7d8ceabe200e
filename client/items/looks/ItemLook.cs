namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;

/// <summary>
/// Base class of skins, dyes and patterns. Applying one to a piece uses up one that the player owns. If the player owns
/// none, it costs the price.
/// </summary>
public abstract class ItemLook : ItemBaseStackable
{
    protected readonly ArtifactsStorage _artifactsStorage;

    /// <summary>Whether the selected piece has this skin, dye or pattern now.</summary>
    protected bool _isMarked;

    string _id = "";
    string _mainCategory;
    string _subCategory;
    List<ShortItemDto> _price = [];

    /// <param name="record">Null for the entry that removes the current skin, dye or pattern.</param>
    protected ItemLook(InventoryItemDto record, ItemContext context, ArtifactsStorage artifactsStorage)
        : base(context)
    {
        if (record != null)
            _serverData.Add(record);
        _artifactsStorage = artifactsStorage;
    }

    public override string ItemId => _id;
    public override string Uid => IsWithoutServerData ? "" : First.Id;
    public override string MainCategory => _mainCategory;
    public override string SubCatagory => _subCategory;
    public override string ItemNameLocalized => GetText(NameKey);
    public override string LocalizedDescription => GetText(DescriptionKey);

    public List<ItemBase> ApplyPrice { get; private set; } = [];
    public bool IsNeedShowCount => OwnedCount >= 1 && !_isMarked;

    protected abstract string NameKey { get; }
    protected abstract string DescriptionKey { get; }
    protected abstract long OwnedCount { get; }

    public void SetMarkStatus(bool isMarked) => _isMarked = isMarked;

    /// <summary>Returns the cost of applying this: one copy if the player owns any, otherwise the price.</summary>
    public List<ShortItemDto> GetShortPriceForm() => OwnedCount >= 1 ? [ItemType.Of(ItemId)] : _price;

    protected void SetTemplate(string id, string mainCategory, string subCategory, List<ShortItemDto> price)
    {
        _id = id;
        _mainCategory = mainCategory;
        _subCategory = subCategory;
        _price = price;
        ApplyPrice = CreateItems(_context.Factory, price);
    }
}
