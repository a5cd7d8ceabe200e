namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>The name and icon of one kind of item, for the settings of the interface.</summary>
public sealed class ArtifactTypeSettings : ConfigEntry
{
    public string Localization;
    public ArtifactType ItemType;
    public ContentReference Icon;
}
