/*
 * Builds a shield pattern through two chained lookups: the record's template id finds the
 * template, whose visual id finds the icons and text keys. SetTemplate then hands id, categories
 * and price to the base class, which works out cost from them. The reset entry passes a null
 * record and skips all this.
 */
namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Settings.Content;

/// <summary>A pattern to paint on a shield.</summary>
public class ItemShieldPattern : ItemPaint
{
    /// <summary>
    /// Stays null for the reset entry or an unknown template, hence the null-conditional reads
    /// below.
    /// </summary>
    readonly ShieldPatternConfig _look;

    public ItemShieldPattern(InventoryItemDto record, ItemContext context, ArtifactsStorage artifactsStorage)
        : base(record, context, artifactsStorage)
    {
        if (record == null) // This entry removes the current pattern.
            return;
        if (!context.Config.TryGetPatternTemplate(record.TemplateId, out var template))
        {
            LogError($"Template for pattern {record.TemplateId} not found.");
            return;
        }
        if (!context.Looks.ShieldPatternsConfig.TryGetPattern(template.VisualId, out _look))
        {
            context.Looks.ShieldPatternsConfig.TryGetPattern(DEFAULT_LOOK, out _look);
            LogError($"Visual config for patter {template.VisualId} not found. Using default.");
        }
        // Also runs after the fallback above, so such a pattern keeps its own id and price and
        // borrows only the default icons and texts.
        SetTemplate(template.Id, template.MainCategory, template.SubCategory, template.Price);
    }

    public override ItemType ItemType => ItemType.SHIELD_PATTERN;
    public override int ItemLevel => 1;
    public override string ItemIcon => $"{_look?.Icon}";
    public override string ItemIconSmall => $"{_look?.IconSmall}";

    public bool IsPatternMakred => _isMarked;

    protected override string NameKey => _look?.Name;
    protected override string DescriptionKey => _look?.Description;

    public sealed class Factory : Factory<InventoryItemDto, ItemShieldPattern>;
}

/// <summary>The entry in the list of patterns that removes the current pattern.</summary>
public sealed class ItemShieldPattern_clear(ItemContext context)
    : ItemShieldPattern(record: null, context, artifactsStorage: null)
{
    /// <summary>
    /// SetTemplate never runs for a null record, so the inherited id would be empty.
    /// </summary>
    public override string ItemId => "reset_pattern";

    public sealed class FactoryClear : Factory<ItemShieldPattern_clear>;
}
