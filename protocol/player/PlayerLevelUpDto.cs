namespace Korvo.Game.DTO;

/// <summary>Sent when the account has reached a new level, with the rewards for it.</summary>
public sealed class PlayerLevelUpDto
{
    public int Level;
    public List<InventoryItemDto> Reward;
}
