namespace Korvo.SceneManagment;

/// <summary>Where a change of scenes leads; it decides which sounds are loaded.</summary>
public enum SceneTransitionType
{
    None = 0,
    ToBattle = 1,
    ToCity = 2,
}
