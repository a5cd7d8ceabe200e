namespace Korvo.Engine;

/// <summary>Arranges its children from left to right.</summary>
public class Row() : LineGroup(mainAxis: 0);
