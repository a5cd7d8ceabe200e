/*
 * Opens the windows of a hero: profile, look, and the popups for levels, rarity, stars and locked
 * slots. Most routes tap their way from the hero list, while some first change the account on the
 * server so that the wanted popup can appear. The reset popup, for example, needs a dye applied
 * before the standard look is chosen.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

sealed class HeroRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["ProfileScreenView"] = game => OpenHero(game, "Hloin"),
            ["CustomizationScreenNode"] = game => OpenHeroAppearance(game),
            ["TransmogDestroyPopupNode"] = game =>
            {
                // Clears away the unworn helmets first, so that the improved one given next is the
                // only spare helmet to choose.
                game.RunTurn(turn => turn.Account.Inventory.RemoveAll(IsSpareHelmet))
                    .GiveImprovedItem("chr_helms_medium_02");
                OpenHero(game, "Hloin").Tap("GearSlot #1").Tap("Look").Tap("TransmogChoice").Tap("Apply");
            },
            ["CustomizationResetPopupNode"] = game =>
                OpenHeroAppearance(game)
                    .Tap("DyeChoice")
                    .Tap("Apply")
                    .Tap("Yes")
                    .Tap("GearSlot #4")
                    .Tap("Look")
                    .Tap("Standard look"),
            ["CharacterLevelUpPopupNode"] = game => OpenHero(game, FindTrainableHero(game)).Tap("Level up"),
            ["CharacterRarityUpPopupNode"] = game => OpenHero(game, "Hloin").Tap("Promote"),
            ["CharacterStarUpPopupNode"] = game => OpenHero(game, "Hloin").Tap("Add a star"),
            ["ArtifactSlotAttentionNode"] = game => OpenHero(ResetStars(game, "Pip"), "Pip").Tap("GearSlot #6"),
        };

    /// <summary>The first hero who can level up without another star.</summary>
    static string FindTrainableHero(Driver game) =>
        game.GetService<UnitStorage>().JoinedUnits.Find(hero => !hero.IsMaxLevelReached).NameLocale;

    /// <summary>Resets the hero to one star, which locks the slot for a ring, and takes off his ring.</summary>
    static Driver ResetStars(Driver game, string hero)
    {
        // The client shows names in its own language, so the given name is compared in all its
        // translations.
        string[] names = TextIndex.GetTranslations(hero);
        // The template id links the client's hero to the server's record. The hero must have
        // joined the player already.
        string id = game.GetService<UnitStorage>().JoinedUnits.Find(unit => names.Contains(unit.NameLocale)).TemplateId;
        return game.RunTurn(turn =>
        {
            var record = turn.Account.Heroes.Find(unit => unit.TemplateId == id);
            // Searches only what this hero wears, so rings in the bag or on others stay where they
            // are.
            var ring = turn.FindItems(record.EquippedArtifacts)
                .Find(item => turn.GetGearTemplate(item).Slot == ArtifactSlot.RING);
            // There is no ring if the hero never wore one or an earlier run took it off.
            if (ring != null)
                turn.UnequipItem(record.Id, ring.Id);

            record.Star = 1;
            record.Level = 2; // A high level would need more stars.
            // Follows the new star and level, because the stats would otherwise still be those of
            // the stronger hero when the client is refreshed.
            turn.UpdateHeroStats(record);
            turn.Refresh(RemoteEventName.player);
        });
    }

    /// <summary>
    /// A helmet such as chr_helms_medium_02 counts when it lies in the bag, but not while a hero
    /// wears it, so nobody is left with a worn item that is missing from the inventory.
    /// </summary>
    static bool IsSpareHelmet(InventoryItemDto item) =>
        item.TemplateId.StartsWith("chr_helms") && item.Status != ItemStatus.EQUIPPED;

    static Driver OpenHero(Driver game, string hero) => game.Tap("Heroes").Tap(hero);

    /// <summary>
    /// Goes through the fourth gear slot, whose look can be changed; the caller continues from the
    /// open customization screen.
    /// </summary>
    static Driver OpenHeroAppearance(Driver game) => OpenHero(game, "Hloin").Tap("GearSlot #4").Tap("Look");
}
