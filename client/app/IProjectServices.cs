namespace Korvo.App;

/// <summary>Adds a subsystem's services to the project's container. All implementations are used.</summary>
interface IProjectServices
{
    void AddTo(ServiceOrder order);
}
