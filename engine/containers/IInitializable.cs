namespace Korvo.Engine;

/// <summary>A service that is initialised as soon as all services of its container exist.</summary>
public interface IInitializable
{
    void Initialize();
}
