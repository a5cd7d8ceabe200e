namespace Korvo.Engine;

/// <summary>What a camera does to the picture before it draws.</summary>
public enum ClearMode
{
    /// <summary>Fills it with the background colour.</summary>
    Color,

    /// <summary>Keeps it and draws in front of everything there.</summary>
    Depth,

    /// <summary>Keeps it and draws into it.</summary>
    Nothing,
}
