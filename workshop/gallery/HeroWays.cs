namespace Korvo.Workshop;

using Korvo.Game.ProfileWindow;

sealed class HeroWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => new()
    {
        ["ProfileScreenView"] = game => Open(game, "Hloin"),
        ["CustomizationScreenNode"] = game => Looks(game),
        ["TransmogDestroyPopupNode"] = game => Looks(game).Tap("DyeChoice").Tap("Apply"),
        ["CustomizationResetPopupNode"] = game => Looks(game).Tap("DyeChoice").Tap("Apply").Tap("Yes").Tap("GearSlot #4").Tap("Look").Tap("Standard look"),
        ["CharacterLevelUpPopupNode"] = game => Open(game, "Hloin").Tap("Level up"),
        ["CharacterRarityUpPopupNode"] = game => Open(game, "Hloin").Tap("Promote"),
        ["CharacterStarUpPopupNode"] = game => Open(game, "Selwyn").Tap("Add a star"),
        ["ArtifactSlotAttentionNode"] = game => Open(game, "Pip").Tap("GearSlot #6").Send(ProfileScreenView.LockedSlotMessage),
    };

    static Driver Open(Driver game, string hero) => game.Tap("Heroes").Tap(hero);
    static Driver Looks(Driver game) => Open(game, "Hloin").Tap("GearSlot #4").Tap("Look");
}
