namespace Korvo.SceneManagment;

/// <summary>The destination of a scene change. It determines which sounds are loaded.</summary>
public enum SceneTransitionType
{
    None = 0,
    ToBattle = 1,
    ToCity = 2,
}
