/*
 * Represents a dye as an inventory item, and the list entry that removes one. The constructor
 * looks up the template by the record's template id, then the visual config by the template's id,
 * and hands the template's data to the base class. The removing entry passes no record and skips
 * all this, so the members that read the visual config must work without it.
 */
namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Settings.Content;

/// <summary>Colours for a piece of gear.</summary>
public class ItemDye : ItemPaint
{
    /// <summary>
    /// Null for the removing entry, for an unknown template, and if even the default look is
    /// missing.
    /// </summary>
    readonly DyeConfig _dyeConfig;

    public ItemDye(InventoryItemDto record, ItemContext context, ArtifactsStorage artifactsStorage)
        : base(record, context, artifactsStorage)
    {
        if (record == null) // This entry removes the current dye.
            return;
        if (!context.Config.TryGetDyeTemplate(record.TemplateId, out var template))
        {
            LogError($"Template for dye {record.TemplateId} not found.");
            return;
        }
        // If the look is missing, only the visuals are replaced. SetTemplate still gets the dye's
        // own id, categories and price.
        if (!context.Looks.DyesConfig.TryGetDye(template.Id, out _dyeConfig))
        {
            context.Looks.DyesConfig.TryGetDye(DEFAULT_LOOK, out _dyeConfig);
            LogError($"Visual config for dye {template.Id} not found. Using default.");
        }
        SetTemplate(template.Id, template.MainCategory, template.SubCategory, template.Price);
    }

    public override ItemType ItemType => ItemType.DYE;
    public override int ItemLevel => -1;
    /// <summary>
    /// The interpolation turns a missing config or icon into an empty string, so callers don't get
    /// null.
    /// </summary>
    public override string ItemIcon => $"{_dyeConfig?.DyeIcon}";
    public override string ItemIconSmall => $"{_dyeConfig?.DyeIconSmall}";
    public override string LocalizedShortDescription => "paint_decor_shortdesc".Translate();

    [Unused]
    public string ItemIconSpecial => $"{_dyeConfig?.DyeIconSpecial}";
    public Color Color => _dyeConfig?.UIColor ?? default;
    public bool IsDyeMakred => _isMarked;

    protected override string NameKey => _dyeConfig?.Name;
    protected override string DescriptionKey => _dyeConfig?.Description;

    public override bool IsContainsItem(string uid) => uid == ItemId;

    /// <summary>
    /// Ignores the count and returns just the one id of this item.
    /// </summary>
    public override List<string> GetIdslist(int count) => [Uid];

    /// <summary>Returns the colours that the dye has on such a piece, one for each layer.</summary>
    public List<ColorData> GetColor(ArtifactType artifactType, bool isPvP, string artifactVisualId) =>
        _dyeConfig != null && _dyeConfig.TryGetColors(artifactType, isPvP, artifactVisualId, out var colors, out _)
            ? colors
            : [];

    public sealed class Factory : Factory<InventoryItemDto, ItemDye>;
}

/// <summary>The entry in the list of dyes that removes the current dye.</summary>
public sealed class ItemDye_clear(ItemContext context) : ItemDye(record: null, context, artifactsStorage: null)
{
    /// <summary>
    /// There is no template to supply an id, so it is fixed here. CustomizationComplexPrice
    /// recognises this entry by its type and not by this id.
    /// </summary>
    public override string ItemId => "reset_color";

    public sealed class FactoryClear : Factory<ItemDye_clear>;
}
