namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How runes look and sound.</summary>
public sealed class RunesConfig
{
    public List<RuneConfig> Runes = [];

    public bool TryGetRune(string id, out RuneConfig config) => (config = Runes.Find(x => x.VisualId == id)) != null;
}

/// <summary>The look of one rune.</summary>
public sealed class RuneConfig : ConfigEntry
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
