namespace Korvo.Engine;

/// <summary>What a camera clears before it draws.</summary>
public enum ClearMode
{
    /// <summary>Fills the image with the background colour, and clears the depth buffer.</summary>
    Color,

    /// <summary>Keeps the image and clears the depth buffer, so that the camera draws in front of everything.</summary>
    Depth,

    /// <summary>Keeps the image and the depth buffer.</summary>
    Nothing,
}
