/*
 * Reaches hero windows by tapping through the game, keyed by the name of the window. Open picks a
 * hero from the list, and Looks goes on from there to the look of gear slot 4. Where a window
 * needs a certain state, the entry changes the account through Act before the first tap. The
 * dictionary is built anew on each read, and its delegates do nothing until they are called.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

sealed class HeroWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["ProfileScreenView"] = game => Open(game, "Hloin"),
            ["CustomizationScreenNode"] = game => Looks(game),
            ["TransmogDestroyPopupNode"] = game =>
            {
                // The removal must come before the gift, because the new helmet has the same
                // prefix and would be removed too unless it was worn.
                game.Act(turn => turn.Account.Inventory.RemoveAll(IsSpareHelmet)).GiveAdorned("chr_helms_medium_02");
                Open(game, "Hloin").Tap("GearSlot #1").Tap("Look").Tap("TransmogChoice").Tap("Apply");
            },
            ["CustomizationResetPopupNode"] = game =>
                Looks(game)
                    .Tap("DyeChoice")
                    .Tap("Apply")
                    .Tap("Yes")
                    .Tap("GearSlot #4")
                    .Tap("Look")
                    .Tap("Standard look"),
            ["CharacterLevelUpPopupNode"] = game => Open(game, Learner(game)).Tap("Level up"),
            ["CharacterRarityUpPopupNode"] = game => Open(game, "Hloin").Tap("Promote"),
            ["CharacterStarUpPopupNode"] = game => Open(game, "Hloin").Tap("Add a star"),
            ["ArtifactSlotAttentionNode"] = game => Open(TakeStar(game, "Pip"), "Pip").Tap("GearSlot #6"),
        };

    /// <summary>The first who can learn without another star.</summary>
    static string Learner(Driver game) =>
        game.Get<UnitStorage>().JoinedUnits.Find(hero => !hero.IsMaxLevelReached).NameLocale;

    /// <summary>Leaves the hero one star, which locks the slot for a ring; what he wears there is taken off.</summary>
    static Driver TakeStar(Driver game, string hero)
    {
        // The joined unit may show its name in any of these readings, so all of them are compared.
        // The hero must have joined, or Find gives null.
        string[] names = Phrasebook.ReadingsOf(hero);
        string id = game.Get<UnitStorage>().JoinedUnits.Find(unit => names.Contains(unit.NameLocale)).TemplateId;
        return game.Act(turn =>
        {
            // The template id links the unit found in the storage with the hero in the account.
            var unstarred = turn.Account.Heroes.Find(unit => unit.TemplateId == id);
            var ring = turn.Records(unstarred.EquippedArtifacts)
                .Find(item => turn.Gear(item).Slot == ArtifactSlot.RING);
            // Without a ring there is nothing to take off, and the star is still lowered.
            if (ring != null)
                turn.TakeOff(unstarred.Id, ring.Id);
            unstarred.Star = 1;
            unstarred.Level = 2;
            // Recompute needs the new star and level, and Refresh comes last so that it covers the
            // finished hero.
            turn.Recompute(unstarred);
            turn.Refresh(RemoteEventName.player);
        });
    }

    static bool IsSpareHelmet(InventoryItemDto item) =>
        item.TemplateId.StartsWith("chr_helms") && item.Status != ItemStatus.EQUIPPED;

    static Driver Open(Driver game, string hero) => game.Tap("Heroes").Tap(hero);

    static Driver Looks(Driver game) => Open(game, "Hloin").Tap("GearSlot #4").Tap("Look");
}
