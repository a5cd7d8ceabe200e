namespace Korvo.Game.DTO;

/// <summary>A technology with the details of all its levels. The research screens create it.</summary>
public sealed class AllLevelsTechnologyDetails
{
    public string Name;
    public string Description;
    public int CurrentLevel;
    public List<TechnologyDetails> TechnologyDetails;

    public bool IsNeedShowShortForm =>
        TechnologyDetails != null && TechnologyDetails.All(level => level.IsNeedShowShortForm);
}
