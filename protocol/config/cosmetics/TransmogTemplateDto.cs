namespace Korvo.Game.DTO;

/// <summary>Gives an item the look of another item of its kind.</summary>
public sealed class TransmogTemplateDto
{
    public string Id;
    public string VisualId;
    public ArtifactType Type;
    public List<ShortItemDto> Requirements = [];
    public List<ShortItemDto> Price = [];
}
