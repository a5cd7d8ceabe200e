namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>The name and the icon of an item type in the UI.</summary>
public sealed class ArtifactTypeSettings : ConfigEntry
{
    public string Localization;
    public ArtifactType ItemType;
    public ContentReference Icon;
}
