namespace Korvo.Engine;

/// <summary>A service that begins its work when all services of its container exist.</summary>
public interface IInitializable
{
    void Initialize();
}
