namespace Korvo.Game.DTO;

/// <summary>A worker who can be hired, with his characteristics at the start.</summary>
public sealed class WorkerTemplateDto
{
    public string Id;
    public string Name;
    public string Description;
    public string Avatar;
    public List<CharacteristicModel> Parameters = [];
}
