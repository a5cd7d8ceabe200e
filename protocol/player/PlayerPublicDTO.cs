namespace Korvo.Game.DTO;

/// <summary>The part of a player's data that others can see.</summary>
public sealed class PlayerPublicDTO
{
    public AccountInfoDTO AccountInfo = new();
    public List<PlayerCityHouseDTO> CityHouses;
    public List<PlayerUnitDto> Units;

    /// <summary>The power of the player's strongest heroes, as many as he can lead at a time.</summary>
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
