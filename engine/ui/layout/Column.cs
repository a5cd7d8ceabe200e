namespace Korvo.Engine;

/// <summary>Arranges its children from top to bottom.</summary>
public class Column() : LineGroup(mainAxis: 1);
