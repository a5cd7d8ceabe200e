/*
 * Finds a hero by visual id, then picks the name, head and body for a man or a woman from that one
 * entry. The three getters read the entry's IsWoman flag on each call, so a change to it affects
 * everyone who holds the same entry.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>The names and bodies of heroes.</summary>
public sealed class CharactersConfig
{
    public List<CharacterConfig> Characters = [];

    /// <summary>
    /// An unknown id gives null without a log message.
    /// </summary>
    public CharacterConfig GetCharacter(string unitVisualId) => Characters.Find(x => x.VisualId == unitVisualId);
}

/// <summary>A hero, with separate parts for a man and a woman.</summary>
public sealed class CharacterConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string WomanName;
    public string Description;
    public int ShowOnTowerLevel;
    public int UnlockOnTowerLevel;
    public bool IsWoman;
    public List<HSVColorData> SkinColors = [];

    [Unused]
    public ContentReference HeadTemplate;
    public PartData Head;

    [Unused]
    public ContentReference BodyTemplate;
    public PartData Body;

    [Unused]
    public ContentReference WomanHeadTemplate;
    public PartData WomanHead;

    [Unused]
    public ContentReference WomanBodyTemplate;
    public PartData WomanBody;

    /// <summary>
    /// There is no fallback to the other variant: if IsWoman is set and WomanName is missing, the
    /// result is null.
    /// </summary>
    public string GetName() => IsWoman ? WomanName : Name;

    public PartData GetHead() => IsWoman ? WomanHead : Head;

    public PartData GetBody() => IsWoman ? WomanBody : Body;
}
