namespace Korvo.Game.Skins;

using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>All customizations in the config, as items. They are marked if the selected piece has them.</summary>
sealed class SkinCatalogue
{
    readonly ItemFactory _factory;

    public SkinCatalogue(DynamicConfig config, ItemFactory factory, Predicate<string> isHidden)
    {
        _factory = factory;
        Skins = config
            .ItemSkinTemplate.SelectMany(skin => skin.CompatibleSlots, (skin, slot) => (skin.Id, Slot: slot))
            .ToLookup(skin => skin.Slot, skin => (ItemSkin)CreateEntry(ItemType.SKIN, skin.Id));
        HideSkins(isHidden);

        var dyes = config.DyeTemplates.Select(dye => CreateEntry(ItemType.DYE, dye.Id));
        Dyes = [factory.GetResetDye(), .. dyes.OfType<ItemDye>()];
        Transmogs = config.TransmogTemplates.ToLookup(template => template.Type, factory.GetTransmogItem);
        var patterns = config.PatternTemplates.Select(pattern => CreateEntry(ItemType.SHIELD_PATTERN, pattern.Id));
        Patterns = [factory.GetResetPattern(), .. patterns.OfType<ItemShieldPattern>()];
    }

    /// <summary>The skins by slot. A skin that fits several slots has an item for each.</summary>
    public ILookup<string, ItemSkin> Skins { get; }

    /// <summary>The first entry removes the current dye.</summary>
    public List<ItemDye> Dyes { get; }
    public ILookup<ArtifactType, ItemTransmog> Transmogs { get; }

    /// <summary>The first entry removes the current pattern.</summary>
    public List<ItemShieldPattern> Patterns { get; }

    IEnumerable<ItemSkin> AllSkins => Skins.SelectMany(slot => slot);

    public void HideSkins(Predicate<string> isHidden)
    {
        foreach (var skin in AllSkins)
            skin.SetHideStatus(isHidden(skin.ItemId));
    }

    /// <summary>Marks the customizations that the piece has now.</summary>
    public void MarkApplied(ItemArtifact piece)
    {
        foreach (var skin in AllSkins)
        {
            // No skin in the tables fits more than one slot, so the first one in use is enough.
            string usedSlot = skin.CustomizationType.Find(piece.UsedSkins.ContainsKey);
            skin.SetMarkStatus(usedSlot != null && piece.UsedSkins[usedSlot].ItemId == skin.ItemId);
        }

        // A piece without a dye has its default dye.
        string dyeId = piece.TryGetDyeTemplateId(layer: 0, out string applied) ? applied : piece.GetDefaultDyeId();
        foreach (var dye in Dyes.Skip(1))
            dye.SetMarkStatus(dye.ItemId == dyeId);
        foreach (var transmog in Transmogs.SelectMany(type => type))
            transmog.SetMarkStatus(transmog.ItemId == piece.GetApplyedTransmogId());
        foreach (var pattern in Patterns.Skip(1))
            pattern.SetMarkStatus(pattern.ItemId == piece.GetApplyedPattern());
    }

    ItemBase CreateEntry(ItemType type, string id) =>
        _factory.GetItem(
            new InventoryItemDto
            {
                Id = "",
                Types = type,
                Subtypes = type,
                TemplateId = id,
                Status = ItemStatus.NORMAL,
            }
        );
}
