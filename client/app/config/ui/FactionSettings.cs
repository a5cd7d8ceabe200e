namespace Korvo.Settings;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>The backgrounds for a faction's technologies in the research tree.</summary>
public sealed class FactionSettings
{
    public FactionType TargetFaction;
    public ContentReference TechItemBackgroundActive;
    public ContentReference TechItemBackgroundInactive;
    public ContentReference TechItemBackgroundNoBorderActive;
    public ContentReference TechItemBackgroundNoBorderInactive;
    public ContentReference TechItemBackgroundRoot;
}
