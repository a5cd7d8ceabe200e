namespace Korvo.Game.DTO;

/// <summary>What a player sees of another one.</summary>
public sealed class PlayerPublicDTO
{
    public AccountInfoDTO AccountInfo = new();
    public List<PlayerCityHouseDTO> CityHouses;
    public List<PlayerUnitDto> Units;

    /// <summary>Only the server knows how many of them he can lead at a time.</summary>
    public int SquadRating;
    public List<InventoryItemDto> Inventory = [];
}

public sealed class PlayerPublicAccountInfo
{
    public int Id;
    public string Name;
    public string Avatar;
    public int Trophies;
    public int Level;
}

public sealed class ResultPlayerDto : RemoteModel
{
    public PlayerDTO Player;
}
