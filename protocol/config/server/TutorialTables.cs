namespace Korvo.Protocol;

using Korvo.Const;
using Korvo.Game.DTO;

/// <summary>Whom a new player leads before his own heroes come, and the battles that only he fights.</summary>
public sealed class TutorialTables
{
    public List<TutorialHero> Heroes = [];
    public List<MissionDTO> Battles = [];
}

public sealed class TutorialHero
{
    public FighterTemplate Template;

    /// <summary>The hero who comes after him, and is the same person.</summary>
    public string StandsFor;

    /// <summary>The stage of the tutorial with which this hero comes.</summary>
    public TutorialType Joins;

    /// <summary>What he brings in his hand in place of what the other has; null for nothing.</summary>
    public string Weapon;
}

/// <summary>What makes a quest a lesson.</summary>
public sealed class Lesson
{
    public TutorialType Stage;

    /// <summary>No part of the first hour, but a word about something that opens after it.</summary>
    public bool IsLater;

    /// <summary>Who has had the thing since the first hour needs no word about it.</summary>
    public bool IsOnlyNews;

    /// <summary>The player does not see it among his quests.</summary>
    public bool IsServiceQuest;

    /// <summary>What he needs for it, and gets with it.</summary>
    public List<ShortItemDto> Brings = [];

    /// <summary>The citizen who wants to buy what the player makes in this lesson; null for nobody.</summary>
    public LessonBuyer Buyer;
}

/// <summary>A citizen who comes to a building, to buy what was just made there.</summary>
public sealed class LessonBuyer
{
    public string Citizen;
    public string Building;
    public string Wish;

    /// <summary>The base id of the piece of gear.</summary>
    public string Thing;
    public int Price;
}
