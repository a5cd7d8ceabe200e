namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>A face that the player can show his opponent.</summary>
public sealed class ItemEmoticon(string id, ItemContext context) : ShownItem(context)
{
    readonly EmoticonConfig _config = context.Looks.EmoticonsConfig.TryGetConfig(id, out var look) ? look : null;

    public override ItemType ItemType => ItemType.EMOTICON;
    public override string ItemIcon => $"{Icon}";
    public override Rarity ItemRarity => Rarity.Common;
    public override int ItemLevel => 1;
    public override string Uid => Id;
    public override string ItemId => Id;
    public override string MainCategory => "";
    public override string SubCatagory => "";
    public override string ItemNameLocalized => Id;
    public override string LocalizedDescription => Id + " description";

    public string Id => _config?.Id ?? "";
    public ContentReference Icon => _config?.Icon;
    public ContentReference AnimationAsset => _config?.AnimatedTemplate;
    public int SortOrder => _config?.SortOrder ?? 0;

    public sealed class Factory : Factory<string, ItemEmoticon>;
}
