namespace Korvo.ContentBuilder.Models;

/// <summary>The feeling that a speaker shows with his brows, his mouth and his free arm.</summary>
public enum Feeling
{
    /// <summary>The normal face of the look.</summary>
    Default,
    Glad,
    Cross,
    Sad,
    Startled,
    Wondering,
}
