/*
 * Carries a dialogue line and fills in a missing speaker id: the constructor and the
 * deserialization callback both run UseNameAsId, which falls back on the speaker's name.
 */
namespace Korvo.Game.DTO;

using System.Runtime.Serialization;

/// <summary>One line of a dialogue, with its speaker and his position on the screen.</summary>
public sealed class DialogPhraseDTO
{
    public string Content;
    public int Order;
    public string Portrait;
    public CharacterPositionType CharacterPosition;
    public string CharacterName;
    public string CharacterId;
    public bool IsAlly;
    public bool NotSkipable;
    public float CharacterScale;
    public float CharacterPositionOffsetX;
    public float CharacterPositionOffsetY;

    /// <summary>
    /// Built from the two offset floats on each read. Those floats are what the JSON carries, so
    /// the vector is left out.
    /// </summary>
    [JsonIgnore]
    public Vector2 CharacterPositionOffset => new(CharacterPositionOffsetX, CharacterPositionOffsetY);

    public DialogPhraseDTO(
        string content,
        CharacterPositionType characterPosition,
        string characterName,
        string characterId,
        bool isAlly,
        int order,
        bool notSkipable,
        float characterScale,
        Vector2 characterPositionOffset
    )
    {
        Content = content;
        CharacterPosition = characterPosition;
        CharacterName = characterName;
        CharacterId = characterId;
        IsAlly = isAlly;
        Order = order;
        NotSkipable = notSkipable;
        CharacterScale = characterScale;
        CharacterPositionOffsetX = characterPositionOffset.X;
        CharacterPositionOffsetY = characterPositionOffset.Y;
        // Has to follow the assignments of CharacterId and CharacterName, because it reads both.
        UseNameAsId();
    }

    /// <summary>
    /// Runs once the JSON values are in place, since only then is it known whether an id came with
    /// them. The default argument lets the constructor call it too. With a null id and the name
    /// "Guard", the id becomes "Guard"; an id that is present is kept.
    /// </summary>
    [OnDeserialized]
    void UseNameAsId(StreamingContext context = default)
    {
        if (string.IsNullOrEmpty(CharacterId))
            CharacterId = CharacterName;
    }
}

public enum CharacterPositionType
{
    left = 0,
    right = 1,
    border_left = 2,
    border_right = 3,
}
