/*
 * Passes on the icon and value of the unlocked content and defaults to common rarity, while
 * derived classes must supply the texts.
 */
namespace Korvo.Game.DTO;

using Korvo.Game.Player;

/// <summary>Content that a new player level unlocks.</summary>
public abstract class BaseUnlockContentItem(UnlockContentDto unlockContentDto)
{
    readonly UnlockContentDto _unlockContentDto = unlockContentDto;

    public virtual string Icon => _unlockContentDto.Icon;
    public virtual int Value => _unlockContentDto.Value;
    public virtual Rarity Rarity => Rarity.Common;
    /// <summary>
    /// Null for buildings and recipes that are missing in the config.
    /// </summary>
    public abstract string Name { get; }

    public abstract string Description { get; }
}
