namespace Korvo.Engine;

/// <summary>Binds a group of services that belong together.</summary>
public interface IInstaller
{
    void Install(Container container);
}
