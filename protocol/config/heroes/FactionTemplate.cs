namespace Korvo.Game.DTO;

/// <summary>A faction as texts and icons; its id is the name of its <see cref="FactionType"/>.</summary>
public sealed class FactionTemplate
{
    public string Id;
    public string Name;
    public string Desc;
    public string Icon;
    public string IconProfile;
    public string IconSmall;
    public string DescShort;
}
