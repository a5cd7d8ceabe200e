namespace Korvo.ContentBuilder.Models;

/// <summary>What a storey is built of, from poor to rich.</summary>
public enum Wall
{
    Boards,
    Timbered,
    Brick,
    Masonry,
}
