/*
 * Applies one customization request to an item that a hero wears. ApplyCustomization checks the
 * hero and the item, then passes the item's single Customization object through the steps for
 * transmog, skins, dye and pattern, which all edit it in place. Each step handles its reset first,
 * then checks the new choice, takes payment and stores the result. A failed check throws a
 * refusal, so the later steps, the stat update and the event are not reached.
 */
namespace Korvo.LocalServer;

using Korvo.Remote.RemoteData;

/// <summary>
/// Changes the appearance of a hero's items. A removed skin returns to the inventory. Dyes, patterns and an item whose
/// appearance is copied are used up.
/// </summary>
static class CustomizationRequests
{
    /// <summary>
    /// Also the reply for a template id that the configuration does not contain.
    /// </summary>
    const string DoesNotFitError = "error_look_unfit";
    const string AlreadyDoneError = "error_step_done";

    /// <summary>The only layer of an item that can be dyed.</summary>
    const int DyeableLayer = 0;

    [View(RemoteEventName.item_skins)]
    static SkinListCallbackModel GetSkins(Turn turn) => turn.Account.Skins;

    [Request(RemoteEventName.customization_apply)]
    static void ApplyCustomization(Turn turn, AddCustomizationModel request)
    {
        var hero = turn.GetHero(request.UnitId);
        var item = turn.Account.GetItem(request.ItemId);
        // The item must be worn by this very hero, since his stats are the ones updated at the
        // end.
        turn.Require(hero.EquippedArtifacts.Contains(item.Id), "error_not_worn");
        var gear = turn.GetGearTemplate(item);
        var customization = item.Customization;

        // This comes first: it uses up the item whose appearance is copied, and releases that item's skins.
        ApplyTransmog(turn, gear, customization, request.TransmogDetails);
        // Removals come first: a new skin replaces the one in its slot, which could not be removed after that.
        foreach (var details in request.SkinDetails.OrderByDescending(details => details.ResetSkin))
        {
            // True sorts above false, so the descending order yields the resets first. The sort is
            // stable, so details of the same kind keep the order of the request.
            if (details.ResetSkin)
            {
                // A removal names the skin by the id of its inventory item, whereas applying a
                // skin names its template.
                var skin =
                    customization.Skins.Find(worn => worn.SkinUid == details.SkinId)
                    ?? throw new Refusal(AlreadyDoneError);
                RemoveSkin(turn, customization, skin);
            }
            else
                ApplySkin(turn, gear, customization, details);
        }
        ApplyDye(turn, customization, request.ColorDetails);
        ApplyPattern(turn, gear, customization, request.PatternDetails);

        // Besides the stats, this refreshes the player's data and announces that his public
        // profile has changed.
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
        // A reset and a new template can come together. With "A" applied, a reset plus "A" first
        // clears the field, so the check for a repeat passes and "A" is paid for again.
        if (details.ResetTransmog)
            customization.TransmogTemplate = null;
        if (string.IsNullOrEmpty(details.TransmogTemplateId))
            return;

        var template =
            turn.Config.TransmogTemplates.Find(x => x.Id == details.TransmogTemplateId && x.Type == gear.Type)
            ?? throw new Refusal(DoesNotFitError);
        turn.Require(customization.TransmogTemplate != template.Id, AlreadyDoneError);
        var copiedItem = turn.Account.GetItem(details.TransmogId);
        // The copied item counts by the look it shows now. If it has a transmog itself, that
        // visual must match, not the one of its own template.
        turn.Require(GetVisualId(turn, copiedItem) == template.VisualId, DoesNotFitError);
        turn.Require(template.Requirements);

        // The copied item is spent in addition to the template's price, and only after all the
        // checks above.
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
        // Refuses both an unknown skin and one that fits no slot of this gear, so the lookup in
        // the next line always finds its template.
        string slot = FindSlot(details.SkinTemplateId) ?? throw new Refusal(DoesNotFitError);
        var template = turn.Config.ItemSkinTemplate.First(x => x.Id == details.SkinTemplateId);
        turn.Require(template.Requirements);
        // Checked before anything is removed or paid, so repeating a skin costs nothing.
        turn.Require(!customization.Skins.Exists(worn => worn.SkinTemplate == template.Id), AlreadyDoneError);

        var replaced = customization.Skins.Find(worn => FindSlot(worn.SkinTemplate) == slot);
        if (replaced != null)
            RemoveSkin(turn, customization, replaced);

        // A skin on another item has the status EQUIPPED and is passed over. The skin just
        // replaced is NORMAL again, but has a different template.
        var skin = turn.Account.Inventory.Find(item =>
            item is { Types: ItemType.SKIN, Status: ItemStatus.NORMAL } && item.TemplateId == template.Id
        );
        if (skin == null)
        {
            // Skins without a price cannot be bought, only won.
            turn.Require(template.Price.Count > 0 && !template.IsLimited, "error_not_enough_items");
            turn.SetPurpose(template.Id).Pay(template.Price);
            // Grant returns the new item's id. The inventory entry is then fetched by it, because
            // its status must change below.
            string newId = turn.Grant(ItemType.SKIN.Of(template.Id))[0].Id;
            skin = turn.Account.GetItem(newId);
        }

        // The status and the entry in Skins belong together, linked by SkinUid. RemoveSkin
        // reverses both.
        skin.Status = ItemStatus.EQUIPPED;
        customization.Skins.Add(new() { SkinTemplate = template.Id, SkinUid = skin.Id });

        // Returns the first of the gear's slots that the skin fits, or null. The gear's order
        // decides: for slots X, Y and a skin made for Y but compatible with X, the result is X.
        // Worn skins are resolved in the same way, so two skins collide when their results are
        // equal.
        string? FindSlot(string skinTemplateId)
        {
            var skinTemplate = turn.Config.ItemSkinTemplate.Find(x => x.Id == skinTemplateId);
            if (skinTemplate == null)
                return null;
            return gear.SkinSlots.Find(slot =>
                slot == skinTemplate.Slot || skinTemplate.CompatibleSlots.Contains(slot)
            );
        }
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

        // If the lookup fails, the next line throws before the dye is read.
        bool exists = turn.Config.TryGetDyeTemplate(details.ColorTemplateId, out var dye);
        turn.Require(exists && details.ColorIndexLayer == DyeableLayer, DoesNotFitError);
        turn.Require(!customization.Dyes.Exists(applied => applied.DyeTemplate == dye.Id), AlreadyDoneError);
        turn.Require(dye.Requirements);

        UseOrBuyPaint(turn, ItemType.DYE.Of(dye.Id), dye.Price);
        // The list is replaced, not extended, so a new dye displaces the old one without a reset.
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

        bool exists = turn.Config.TryGetPatternTemplate(details.PatternId, out var pattern);
        // Patterns are only for shields. Any other gear is refused, even if the pattern exists.
        turn.Require(exists && gear.Type == ArtifactType.Wpn_Shield, DoesNotFitError);
        turn.Require(customization.PatternId != pattern.Id, AlreadyDoneError);

        UseOrBuyPaint(turn, ItemType.SHIELD_PATTERN.Of(pattern.Id), pattern.Price);
        customization.PatternId = pattern.Id;
    }

    /// <summary>
    /// Pays for a dye or pattern with one the player owns, or else with its price. With a count of
    /// 1 the paint itself is the payment; with 0 the price is charged and the paint takes effect at
    /// once, without entering the inventory.
    /// </summary>
    static void UseOrBuyPaint(Turn turn, ShortItemDto paint, List<ShortItemDto> price)
    {
        bool isOwned = turn.Account.CountItems(paint.Id) > 0;
        turn.SetPurpose(paint.Id).Pay(isOwned ? [paint] : price);
    }
}

/// <summary>The player has changed the appearance of an item with this template.</summary>
public sealed record ItemCustomized(string Item) : DomainEvent;
