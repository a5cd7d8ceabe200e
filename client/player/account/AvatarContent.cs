/*
 * Joins a fixed config entry with the server record that arrives later through UpdateState.
 */
namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Settings;

/// <summary>A portrait or a frame for the player's profile. Lists start with the ones that the player owns.</summary>
public sealed class AvatarContent(AvatarReffernce avatarConfig) : IComparable<AvatarContent>
{
    CollectableItemDto _serverData;

    public string Id => avatarConfig.Id;
    public string AvatarIcon => $"{avatarConfig.Asset}";
    public string BigAvatarIcon => $"{avatarConfig.BigAvatar}";
    public string CategoryId => avatarConfig.CategoryId;

    [Unused]
    public string TooltipDescription => avatarConfig.TooltipDescription;

    [Unused]
    public bool FromShop => avatarConfig.FromShop;
    public bool IsDefault => avatarConfig.IsDefault;
    public bool IsAvailable => _serverData is { IsReceived: true };

    /// <summary>
    /// Can change the sort position, so a list with this entry must be sorted again.
    /// </summary>
    public void UpdateState(CollectableItemDto dto) => _serverData = dto;

    public int CompareTo(AvatarContent other)
    {
        // The operands are swapped because false sorts before true: if only this one is owned,
        // false.CompareTo(true) is negative and it comes first.
        int order = other.IsAvailable.CompareTo(IsAvailable);
        return order != 0 ? order : string.CompareOrdinal(Id, other.Id);
    }
}
