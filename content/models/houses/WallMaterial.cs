namespace Korvo.ContentBuilder.Models;

/// <summary>The wall material of a storey, from the cheapest to the most expensive.</summary>
public enum WallMaterial
{
    Boards,
    Timbered,
    Brick,
    Masonry,
}
