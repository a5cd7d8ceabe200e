namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The texts, icons and sounds of something that can be inserted into an item.</summary>
public abstract class ImprovementConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string Description;
    public ContentReference Icon;
    public ContentReference IconSmall;
    public ContentReference IconBattle;
    public EventReference EndCollectSoundEvent;
    public EventReference StartCollectSoundEvent;
}
