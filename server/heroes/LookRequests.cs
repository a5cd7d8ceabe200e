/*
 * Turns one customisation request into changes to the CustomizationData of a single worn item.
 * Apply passes that object through Transmog, TakeOff and PutOn, Dye and Paint, which edit it in
 * place and charge for what they add, then updates the hero and announces the change. A worn skin
 * is recorded twice, in the item's Skins and as the EQUIPPED status of its inventory record, so
 * both must change together.
 */
namespace Korvo.LocalServer;

using Korvo.Remote.RemoteData;

/// <summary>
/// Changes the appearance of a hero's items. A removed skin returns to the inventory. Dyes, patterns and an item whose
/// appearance is copied are used up.
/// </summary>
static class LookRequests
{
    const string Unfit = "error_look_unfit";
    /// <summary>
    /// Answers a step whose result is already in place: applying a look that the item has, or
    /// removing a skin that it does not wear.
    /// </summary>
    const string Done = "error_step_done";

    [View(RemoteEventName.item_skins)]
    static SkinListCallbackModel Skins(Turn turn) => turn.Account.Skins;

    [Request(RemoteEventName.customization_apply)]
    static void Apply(Turn turn, AddCustomizationModel request)
    {
        var hero = turn.Hero(request.UnitId);
        var item = turn.Account.Item(request.ItemId);
        turn.Require(hero.EquippedArtifacts.Contains(item.Id), "error_not_worn");
        var gear = turn.Gear(item);
        var looks = item.Customization;
        // This comes first, because it releases the skins of the item that is used up.
        Transmog(turn, gear, looks, request.TransmogDetails);
        // False sorts before true, so removals run first. If a request swaps skin A for B in one
        // slot, putting B on first would already take A off, and the removal of A would then be
        // refused.
        foreach (var skin in request.SkinDetails.OrderBy(skin => !skin.ResetSkin))
            if (skin.ResetSkin)
                TakeOff(turn, looks, looks.Skins.Find(worn => worn.SkinUid == skin.SkinId) ?? throw new Refusal(Done));
            else
                PutOn(turn, gear, looks, skin);
        Dye(turn, looks, request.ColorDetails);
        Paint(turn, gear, looks, request.PatternDetails);
        turn.Recompute(hero);
        turn.Announce(new Customised(item.TemplateId));
    }

    static void Transmog(Turn turn, ItemArtifactDTO gear, CustomizationData looks, TransmogDetailsData wish)
    {
        // A reset may come with a new template. It clears the old one first, so even the same
        // template passes the check below and is paid for again.
        if (wish.ResetTransmog)
            looks.TransmogTemplate = null;
        if (string.IsNullOrEmpty(wish.TransmogTemplateId))
            return;
        var template =
            turn.Config.TransmogTemplates.Find(x => x.Id == wish.TransmogTemplateId && x.Type == gear.Type)
            ?? throw new Refusal(Unfit);
        turn.Require(looks.TransmogTemplate != template.Id, Done);
        // The item to be used up must currently show the template's visual, whether by its own
        // design or by an earlier copy.
        turn.Require(ShapeOf(turn, turn.Account.Item(wish.TransmogId)) == template.VisualId, Unfit);
        turn.Require(template.Requirements);
        turn.Take(wish.TransmogId);
        turn.SetPurpose(template.Id).Pay(template.Price);
        looks.TransmogTemplate = template.Id;
    }

    /// <summary>The current visual of an item, which may be copied from another one.</summary>
    static string ShapeOf(Turn turn, InventoryItemDto piece) =>
        turn.Config.TransmogTemplates.Find(worn => worn.Id == piece.Customization.TransmogTemplate)?.VisualId
        ?? turn.Gear(piece).VisualId;

    static void PutOn(Turn turn, ItemArtifactDTO gear, CustomizationData looks, SkinDetailsData wish)
    {
        string slot = SlotOf(wish.SkinTemplateId) ?? throw new Refusal(Unfit);
        // Cannot fail to find a template, because SlotOf has returned a slot only for a known one.
        var template = turn.Config.ItemSkinTemplate.First(x => x.Id == wish.SkinTemplateId);
        turn.Require(template.Requirements);
        turn.Require(!looks.Skins.Exists(worn => worn.SkinTemplate == template.Id), Done);
        if (looks.Skins.Find(worn => SlotOf(worn.SkinTemplate) == slot) is { } replaced)
            TakeOff(turn, looks, replaced);

        // A skin on another item is EQUIPPED and does not match, so one owned skin never serves
        // two items.
        var skin = turn.Account.Inventory.Find(item =>
            item is { Types: ItemType.SKIN, Status: ItemStatus.NORMAL } && item.TemplateId == template.Id
        );
        if (skin == null)
        {
            // Skins without a price can only be won.
            turn.Require(template.Price.Count > 0 && !template.IsLimited, "error_not_enough_items");
            turn.SetPurpose(template.Id).Pay(template.Price);
            skin = turn.Account.Item(turn.Grant(ItemType.SKIN.Of(template.Id))[0].Id);
        }
        skin.Status = ItemStatus.EQUIPPED;
        looks.Skins.Add(new() { SkinTemplate = template.Id, SkinUid = skin.Id });

        // The order of the gear's slots decides: for slots [A, B], a skin for B that is also
        // compatible with A goes to A. Null means an unknown skin or no suitable slot.
        string? SlotOf(string id) =>
            turn.Config.ItemSkinTemplate.Find(x => x.Id == id) is { } its
                ? gear.SkinSlots.Find(x => x == its.Slot || its.CompatibleSlots.Contains(x))
                : null;
    }

    static void TakeOff(Turn turn, CustomizationData looks, SkinDto skin)
    {
        looks.Skins.Remove(skin);
        turn.Account.Item(skin.SkinUid).Status = ItemStatus.NORMAL;
    }

    static void Dye(Turn turn, CustomizationData looks, ColorDetailsData wish)
    {
        if (wish.ResetColor)
            looks.Dyes.Clear();
        if (string.IsNullOrEmpty(wish.ColorTemplateId))
            return;
        turn.Require(
            turn.Config.TryGetDyeTemplate(wish.ColorTemplateId, out var dye) && wish.ColorIndexLayer == 0,
            Unfit
        );
        turn.Require(!looks.Dyes.Exists(applied => applied.DyeTemplate == dye.Id), Done);
        turn.Require(dye.Requirements);
        UseOrBuy(turn, ItemType.DYE.Of(dye.Id), dye.Price);
        // Replaces the whole list, so an item has at most one dye after this.
        looks.Dyes = [new() { DyeTemplate = dye.Id }];
    }

    static void Paint(Turn turn, ItemArtifactDTO gear, CustomizationData looks, PatternDetailsData wish)
    {
        if (wish.ResetPattern)
            looks.PatternId = null;
        if (string.IsNullOrEmpty(wish.PatternId))
            return;
        turn.Require(
            turn.Config.TryGetPatternTemplate(wish.PatternId, out var pattern) && gear.Type == ArtifactType.Wpn_Shield,
            Unfit
        );
        turn.Require(looks.PatternId != pattern.Id, Done);
        UseOrBuy(turn, ItemType.SHIELD_PATTERN.Of(pattern.Id), pattern.Price);
        looks.PatternId = pattern.Id;
    }

    /// <summary>
    /// Uses up the player's own dye or pattern if he has any, and charges the price only otherwise.
    /// </summary>
    static void UseOrBuy(Turn turn, ShortItemDto paint, List<ShortItemDto> price) =>
        turn.SetPurpose(paint.Id).Pay(turn.Account.Count(paint.Id) > 0 ? [paint] : price);
}

/// <summary>The player has changed the appearance of an item with this template.</summary>
public sealed record Customised(string Item) : DomainEvent;
