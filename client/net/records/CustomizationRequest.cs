/*
 * Compares what the player has selected with what the item wears now, and writes only the
 * differences into an AddCustomizationModel. Skins, colour, pattern and transmog have a method
 * each. They write to separate parts of the request and read nothing from each other's parts, so
 * their order does not matter. A selection of null asks for no change, while a type that ends in
 * _clear asks for a reset, which is requested only if there is something to remove.
 */
namespace Korvo.Net;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Remote.RemoteData;

/// <summary>
/// Adds the differences between the player's selection and the item's current appearance to a request.
/// </summary>
public static class CustomizationRequest
{
    /// <summary>The only layer of an item that can be dyed.</summary>
    const int Layer = 0;

    extension(AddCustomizationModel request)
    {
        /// <summary>Adds the selected skins. Removes the current skins that do not fit the new model.</summary>
        public void AddSkinData(
            ItemArtifact selectedArtifact,
            IEnumerable<ItemSkin> selectedSkins,
            ItemTransmog selectedTransmog,
            ArtifactsStorage artifactsStorage
        )
        {
            // The look that the item will have after the request; skins are tested against it, not
            // against the present look. Without a selected transmog the present look stays, and a
            // cleared transmog brings back the look from the item's config.
            string newVisualId = selectedTransmog switch
            {
                null => selectedArtifact.GetVisualId(),
                ItemTransmog_clear => selectedArtifact.Config.VisualId,
                _ => selectedTransmog.GetTransmogVisualId(),
            };

            foreach (var skin in selectedSkins)
            {
                // GetUsedSkinSlot also delivers the slot. A skin that finds no slot among those of
                // the item is skipped.
                if (skin == null || !skin.GetUsedSkinSlot(selectedArtifact.Config.SkinSlots, out string slot))
                    continue;

                // Null if the slot is free. Then a clear adds nothing, and a real skin counts as a
                // change.
                var currentSkin = selectedArtifact.UsedSkins.GetValueOrDefault(slot);
                if (skin is ItemSkin_clear)
                {
                    if (currentSkin != null)
                        request.SkinDetails.Add(CreateReset(slot, currentSkin));
                }
                else if (currentSkin?.ItemId != skin.ItemId && skin.IsSkinCanByApplyedToItem(newVisualId))
                {
                    request.SkinDetails.Add(
                        new()
                        {
                            SkinTemplateId = skin.ItemId,
                            CustomizationType = slot,
                            SkinId = artifactsStorage.GetSkinItemByTemplate(skin.ItemId)?.Uid,
                        }
                    );
                }
            }

            // Handles the skins that the new look would no longer allow. It must run after the
            // loop above, because it skips types that already have an entry. Example: the item
            // wears skins in slots A and B, and neither fits the new look. If the player selects a
            // fitting skin for A, the first loop adds it, and this loop adds only a reset for B.
            foreach (var (slot, currentSkin) in selectedArtifact.UsedSkins)
            {
                bool canStay = currentSkin.IsSkinCanByApplyedToItem(newVisualId);
                // The check works because a skin's CustomizationType matches the slot name under
                // which the first loop stored its entry.
                if (!canStay && !request.IsSkinDetailsContainsType(currentSkin.CustomizationType))
                    request.SkinDetails.Add(CreateReset(slot, currentSkin));
            }
        }

        public void AddColorData(ItemArtifact selectedArtifact, ItemDye selectedDye)
        {
            // A clear sets ResetColor to true only if the layer has a dye. Selecting the dye that
            // is already applied leaves the request untouched.
            if (selectedDye is ItemDye_clear)
                request.ColorDetails.ResetColor = selectedArtifact.TryGetDyeTemplateId(Layer, out _);
            else if (selectedDye != null && !selectedArtifact.IsTargetDyeApplyed(selectedDye.ItemId, Layer))
                request.ColorDetails.ColorTemplateId = selectedDye.ItemId;
        }

        public void AddPatternData(ItemArtifact selectedArtifact, ItemShieldPattern selectedPattern)
        {
            // Needed by both branches: it decides whether a clear has anything to reset, and
            // whether the selected pattern is a new one.
            string applied = selectedArtifact.GetApplyedPattern();
            if (selectedPattern is ItemShieldPattern_clear)
                request.PatternDetails.ResetPattern = applied != "";
            else if (selectedPattern != null && selectedPattern.ItemId != applied)
            {
                // The request contains the id in both places.
                request.PatternDetails.PatternId = selectedPattern.ItemId;
                request.PatternId = selectedPattern.ItemId;
            }
        }

        /// <returns>The item that the transmog would consume; null if nothing is consumed.</returns>
        public ItemArtifact AddTransmogData(ItemArtifact selectedArtifact, ItemTransmog selectedTransmog)
        {
            if (selectedTransmog == null)
                return null;

            if (selectedTransmog is ItemTransmog_clear)
            {
                // Only the flag is set. A reset uses up no item, hence the null below.
                request.TransmogDetails.ResetTransmog = selectedArtifact.GetApplyedTransmogId() != "";
                return null;
            }

            // One transmog can have different models for men and women, so the item that will be
            // changed decides which name is compared.
            string newModel = selectedTransmog.GetModelName(selectedArtifact.IsArtifactForWoman());
            // The colours also depend on whether the item is for PvP.
            bool isLookUnchanged =
                selectedArtifact.GetPartModelName() == newModel
                && selectedArtifact.GetIsPvP() == selectedTransmog.IsPvp();
            // The looks are compared, not the ids: another transmog with the same model and the
            // same PvP state consumes nothing. If only the PvP state differs, the method goes on.
            if (isLookUnchanged)
                return null;

            // Null if the player owns no item with this look.
            var consumed = selectedTransmog.GetUsedArtifact();
            // If the player owns no such item, the request gets no transmog, and the caller
            // receives null just as for an unchanged look.
            if (consumed != null)
            {
                // The template id names the look, and the Uid names the very item that is used up
                // for it.
                request.TransmogDetails.TransmogTemplateId = selectedTransmog.ItemId;
                request.TransmogDetails.TransmogId = consumed.Uid;
            }
            return consumed;
        }
    }

    /// <summary>
    /// Shared by both loops of AddSkinData. The entry names the worn skin by its Uid and, unlike an
    /// entry for a new skin, sets no SkinTemplateId.
    /// </summary>
    static SkinDetailsData CreateReset(string slot, ItemSkin currentSkin) =>
        new()
        {
            SkinId = currentSkin.Uid,
            ResetSkin = true,
            CustomizationType = slot,
        };
}
