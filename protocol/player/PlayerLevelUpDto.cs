namespace Korvo.Game.DTO;

/// <summary>Announces a new account level and what it brought.</summary>
public sealed class PlayerLevelUpDto
{
    public int Level;
    public List<InventoryItemDto> Reward;
}
