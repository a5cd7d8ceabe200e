/*
 * Looks up the visual config for an emoticon id once, at construction, and takes the id, icon,
 * animation and sort order from it. An unknown id falls back to the default emoticon, and without
 * any config these properties return empty, null or zero values.
 */
namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings.Content;

/// <summary>An emoticon that the player can show his opponent.</summary>
public sealed class ItemEmoticon(string id, ItemContext context) : ShownItem(context)
{
    const string Default = "default";

    readonly EmoticonConfig _config = FindConfig(id, context.Looks.EmoticonsConfig);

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

    /// <summary>
    /// The id of the config that was found, not the requested one, so after a fallback Uid, ItemId
    /// and the name follow the default config.
    /// </summary>
    public string Id => _config?.Id ?? "";
    public ContentReference Icon => _config?.Icon;
    public ContentReference AnimationAsset => _config?.AnimatedTemplate;
    public int SortOrder => _config?.SortOrder ?? 0;

    static EmoticonConfig FindConfig(string id, EmoticonsConfig looks)
    {
        if (looks.TryGetConfig(id, out var look))
            return look;
        VantorLog.LogError(LogCategory.PLAYER_STATE, $"Visual config for emoticon {id} not found. Using default.");
        // If this fails too, a null result is tolerated, because the properties read the config
        // with null checks.
        looks.TryGetConfig(Default, out look);
        return look;
    }

    public sealed class Factory : Factory<string, ItemEmoticon>;
}
