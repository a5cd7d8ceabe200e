namespace Korvo.Game.DTO;

/// <summary>A citizen who can offer trades and battles.</summary>
public sealed class CitizenClientView
{
    public string Id;
    public string Name;
    public string Icon;
    public string IconSmall;
    public string FullGrowthIcon;

    public string BubleIcon => Icon + "_bubble";
}
