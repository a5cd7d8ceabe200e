namespace KorvoGame.CityScene;

using Korvo.Engine;

/// <summary>Stands on the model of a building, and says which of the player's houses it is.</summary>
public sealed class CityHouseView : Component
{
    [Authored("house")] public string HouseType;
}
