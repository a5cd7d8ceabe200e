namespace Korvo.Settings;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>How one faction's part of the technology tree looks.</summary>
public sealed class FactionSettings
{
    public FactionType TargetFaction;
    public ContentReference TechItemBackgroundActive;
    public ContentReference TechItemBackgroundInactive;
    public ContentReference TechItemBackgroundNoBorderActive;
    public ContentReference TechItemBackgroundNoBorderInactive;
    public ContentReference TechItemBackgroundRoot;
}
