namespace Korvo.LocalServer;

using Korvo.Remote.RemoteData;

/// <summary>
/// Changes the appearance of a hero's items. A removed skin returns to the inventory. Dyes, patterns and an item whose
/// appearance is copied are used up.
/// </summary>
static class CustomizationRequests
{
    const string DoesNotFitError = "error_look_unfit";
    const string AlreadyDoneError = "error_step_done";

    [View(RemoteEventName.item_skins)]
    static SkinListCallbackModel GetSkins(Turn turn) => turn.Account.Skins;

    [Request(RemoteEventName.customization_apply)]
    static void ApplyCustomization(Turn turn, AddCustomizationModel request)
    {
        var hero = turn.GetHero(request.UnitId);
        var item = turn.Account.GetItem(request.ItemId);
        turn.Require(hero.EquippedArtifacts.Contains(item.Id), "error_not_worn");
        var gear = turn.GetGearTemplate(item);
        var looks = item.Customization;
        // Copies the appearance first, because this releases the skins of the item that is used up.
        ApplyTransmog(turn, gear, looks, request.TransmogDetails);
        foreach (var skin in request.SkinDetails.OrderBy(skin => !skin.ResetSkin))
            if (skin.ResetSkin)
                RemoveSkin(
                    turn,
                    looks,
                    looks.Skins.Find(worn => worn.SkinUid == skin.SkinId) ?? throw new Refusal(AlreadyDoneError)
                );
            else
                ApplySkin(turn, gear, looks, skin);
        ApplyDye(turn, looks, request.ColorDetails);
        ApplyPattern(turn, gear, looks, request.PatternDetails);
        turn.UpdateHeroStats(hero);
        turn.Publish(new ItemCustomized(item.TemplateId));
    }

    static void ApplyTransmog(
        Turn turn,
        ItemArtifactDTO gear,
        CustomizationData customization,
        TransmogDetailsData details
    )
    {
        if (details.ResetTransmog)
            customization.TransmogTemplate = null;
        if (string.IsNullOrEmpty(details.TransmogTemplateId))
            return;
        var template =
            turn.Config.TransmogTemplates.Find(x => x.Id == details.TransmogTemplateId && x.Type == gear.Type)
            ?? throw new Refusal(DoesNotFitError);
        turn.Require(customization.TransmogTemplate != template.Id, AlreadyDoneError);
        turn.Require(GetVisualId(turn, turn.Account.GetItem(details.TransmogId)) == template.VisualId, DoesNotFitError);
        turn.Require(template.Requirements);
        turn.SpendItem(details.TransmogId);
        turn.SetPurpose(template.Id).Pay(template.Price);
        customization.TransmogTemplate = template.Id;
    }

    /// <summary>The current visual of an item, which may be copied from another one.</summary>
    static string GetVisualId(Turn turn, InventoryItemDto piece) =>
        turn.Config.TransmogTemplates.Find(worn => worn.Id == piece.Customization.TransmogTemplate)?.VisualId
        ?? turn.GetGearTemplate(piece).VisualId;

    static void ApplySkin(Turn turn, ItemArtifactDTO gear, CustomizationData customization, SkinDetailsData details)
    {
        string slot = FindSlot(details.SkinTemplateId) ?? throw new Refusal(DoesNotFitError);
        var template = turn.Config.ItemSkinTemplate.First(x => x.Id == details.SkinTemplateId);
        turn.Require(template.Requirements);
        turn.Require(!customization.Skins.Exists(worn => worn.SkinTemplate == template.Id), AlreadyDoneError);
        if (customization.Skins.Find(worn => FindSlot(worn.SkinTemplate) == slot) is { } replaced)
            RemoveSkin(turn, customization, replaced);

        var skin = turn.Account.Inventory.Find(item =>
            item is { Types: ItemType.SKIN, Status: ItemStatus.NORMAL } && item.TemplateId == template.Id
        );
        if (skin == null)
        {
            // Skins without a price cannot be bought, only won.
            turn.Require(template.Price.Count > 0 && !template.IsLimited, "error_not_enough_items");
            turn.SetPurpose(template.Id).Pay(template.Price);
            skin = turn.Account.GetItem(turn.Grant(ItemType.SKIN.Of(template.Id))[0].Id);
        }
        skin.Status = ItemStatus.EQUIPPED;
        customization.Skins.Add(new() { SkinTemplate = template.Id, SkinUid = skin.Id });

        string? FindSlot(string id) =>
            turn.Config.ItemSkinTemplate.Find(x => x.Id == id) is { } its
                ? gear.SkinSlots.Find(x => x == its.Slot || its.CompatibleSlots.Contains(x))
                : null;
    }

    static void RemoveSkin(Turn turn, CustomizationData customization, SkinDto skin)
    {
        customization.Skins.Remove(skin);
        turn.Account.GetItem(skin.SkinUid).Status = ItemStatus.NORMAL;
    }

    static void ApplyDye(Turn turn, CustomizationData customization, ColorDetailsData details)
    {
        if (details.ResetColor)
            customization.Dyes.Clear();
        if (string.IsNullOrEmpty(details.ColorTemplateId))
            return;
        turn.Require(
            turn.Config.TryGetDyeTemplate(details.ColorTemplateId, out var dye) && details.ColorIndexLayer == 0,
            DoesNotFitError
        );
        turn.Require(!customization.Dyes.Exists(applied => applied.DyeTemplate == dye.Id), AlreadyDoneError);
        turn.Require(dye.Requirements);
        UseOrBuyPaint(turn, ItemType.DYE.Of(dye.Id), dye.Price);
        customization.Dyes = [new() { DyeTemplate = dye.Id }];
    }

    static void ApplyPattern(
        Turn turn,
        ItemArtifactDTO gear,
        CustomizationData customization,
        PatternDetailsData details
    )
    {
        if (details.ResetPattern)
            customization.PatternId = null;
        if (string.IsNullOrEmpty(details.PatternId))
            return;
        turn.Require(
            turn.Config.TryGetPatternTemplate(details.PatternId, out var pattern)
                && gear.Type == ArtifactType.Wpn_Shield,
            DoesNotFitError
        );
        turn.Require(customization.PatternId != pattern.Id, AlreadyDoneError);
        UseOrBuyPaint(turn, ItemType.SHIELD_PATTERN.Of(pattern.Id), pattern.Price);
        customization.PatternId = pattern.Id;
    }

    static void UseOrBuyPaint(Turn turn, ShortItemDto paint, List<ShortItemDto> price) =>
        turn.SetPurpose(paint.Id).Pay(turn.Account.CountItems(paint.Id) > 0 ? [paint] : price);
}

/// <summary>The player has changed the appearance of an item with this template.</summary>
public sealed record ItemCustomized(string Item) : DomainEvent;
