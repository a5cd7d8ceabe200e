namespace Korvo.App;

/// <summary>What one subsystem adds to the project's container. Every class that implements this takes part.</summary>
interface IProjectServices
{
    void AddTo(ServiceOrder order);
}
