namespace Korvo.Game.DTO;

/// <summary>The texts and icons of a faction. Its id is the name of the <see cref="FactionType"/>.</summary>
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
