namespace Korvo.Protocol;

using Korvo.Const;
using Korvo.Game.DTO;

/// <summary>The heroes and the battles that exist only in the tutorial.</summary>
public sealed class TutorialTables
{
    public List<TutorialHero> Heroes = [];
    public List<MissionDTO> Battles = [];
}

public sealed class TutorialHero
{
    public FighterTemplate Template;

    /// <summary>The id of the real hero who replaces this hero after the tutorial.</summary>
    public string StandsFor;

    /// <summary>The stage of the tutorial in which the hero joins.</summary>
    public TutorialType Joins;

    /// <summary>The base id of the weapon that the hero has instead of the real hero's; null for no weapon.</summary>
    public string Weapon;
}

/// <summary>The data that only quests of the tutorial have.</summary>
public sealed class Lesson
{
    public TutorialType Stage;

    /// <summary>If true, the lesson is not part of the first hour, but explains something that opens later.</summary>
    public bool IsLater;

    /// <summary>If true, players who have had this feature since the first hour do not get the lesson.</summary>
    public bool IsOnlyNews;

    /// <summary>Whether the quest is hidden in the player's lists.</summary>
    public bool IsServiceQuest;

    /// <summary>What the player gets at the start, because he needs it in the lesson.</summary>
    public List<ShortItemDto> Brings = [];

    /// <summary>The citizen who buys what the player makes in this lesson; null for none.</summary>
    public LessonBuyer Buyer;
}

/// <summary>A citizen who comes to a building to buy what was made there.</summary>
public sealed class LessonBuyer
{
    public string Citizen;
    public string Building;

    /// <summary>The key of what the citizen says.</summary>
    public string Wish;

    /// <summary>The base id of the item that the citizen buys.</summary>
    public string Thing;
    public int Price;
}
