namespace Korvo.Game.DTO;

/// <summary>A craftsman who can be hired, with the characteristics that he starts with.</summary>
public sealed class WorkerTemplateDto
{
    public string Id;
    public string Name;
    public string Description;
    public string Avatar;
    public List<CharacteristicModel> Parameters = [];
}
