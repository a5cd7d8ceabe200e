namespace Korvo.Game.DTO;

/// <summary>Gives an item the model of another item of the same type.</summary>
public sealed class TransmogTemplateDto
{
    public string Id;
    public string VisualId;
    public ArtifactType Type;
    public List<ShortItemDto> Requirements = [];
    public List<ShortItemDto> Price = [];
}
