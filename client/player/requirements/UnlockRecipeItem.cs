namespace Korvo.Game.DTO;

/// <summary>A recipe that can now be crafted.</summary>
public sealed class UnlockRecipeItem(UnlockContentDto unlockContentDto) : BaseUnlockContentItem(unlockContentDto);
