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
            string look = selectedTransmog switch
            {
                null => selectedArtifact.GetVisualId(),
                ItemTransmog_clear => selectedArtifact.Config.VisualId,
                _ => selectedTransmog.GetTransmogVisualId(),
            };
            foreach (var skin in selectedSkins)
            {
                if (skin == null || !skin.GetUsedSkinSlot(selectedArtifact.Config.SkinSlots, out string slot))
                    continue;
                var used = selectedArtifact.UsedSkins.GetValueOrDefault(slot);
                if (skin is ItemSkin_clear)
                {
                    if (used != null)
                        request.SkinDetails.Add(Reset(slot, used));
                }
                else if (used?.ItemId != skin.ItemId && skin.IsSkinCanByApplyedToItem(look))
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
            foreach (var (slot, used) in selectedArtifact.UsedSkins)
                if (!used.IsSkinCanByApplyedToItem(look) && !request.IsSkinDetailsContainsType(used.CustomizationType))
                    request.SkinDetails.Add(Reset(slot, used));
        }

        public void AddColorData(ItemArtifact selectedArtifact, ItemDye selectedDye)
        {
            if (selectedDye is ItemDye_clear)
                request.ColorDetails.ResetColor = selectedArtifact.TryGetDyeTemplateId(Layer, out _);
            else if (selectedDye != null && !selectedArtifact.IsTargetDyeApplyed(selectedDye.ItemId, Layer))
                request.ColorDetails.ColorTemplateId = selectedDye.ItemId;
        }

        public void AddPatternData(ItemArtifact selectedArtifact, ItemShieldPattern selectedPattern)
        {
            string applied = selectedArtifact.GetApplyedPattern();
            if (selectedPattern is ItemShieldPattern_clear)
                request.PatternDetails.ResetPattern = applied != "";
            else if (selectedPattern != null && selectedPattern.ItemId != applied)
            {
                request.PatternDetails.PatternId = selectedPattern.ItemId;
                request.PatternId = request.PatternDetails.PatternId;
            }
        }

        /// <returns>The item that the transmog would consume; null if nothing is consumed.</returns>
        public ItemArtifact AddTransmogData(ItemArtifact selectedArtifact, ItemTransmog selectedTransmog)
        {
            if (selectedTransmog is ItemTransmog_clear)
                request.TransmogDetails.ResetTransmog = selectedArtifact.GetApplyedTransmogId() != "";
            if (selectedTransmog is null or ItemTransmog_clear)
                return null;

            bool looksAlike =
                selectedArtifact.GetPartModelName()
                    == selectedTransmog.GetModelName(selectedArtifact.IsArtifactForWoman())
                && selectedArtifact.GetIsPvP() == selectedTransmog.IsPvp();
            var used = looksAlike ? null : selectedTransmog.GetUsedArtifact();
            if (used != null)
            {
                request.TransmogDetails.TransmogTemplateId = selectedTransmog.ItemId;
                request.TransmogDetails.TransmogId = used.Uid;
            }
            return used;
        }
    }

    static SkinDetailsData Reset(string slot, ItemSkin used) =>
        new()
        {
            SkinId = used.Uid,
            ResetSkin = true,
            CustomizationType = slot,
        };
}
