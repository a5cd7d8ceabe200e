namespace Korvo.ContentBuilder.Models;

/// <summary>What somebody's brows, mouth and free arm say while he speaks.</summary>
public enum Feeling
{
    /// <summary>The face that he was given.</summary>
    Own,
    Glad,
    Cross,
    Sad,
    Startled,
    Wondering,
}
