namespace Kit;

/// <summary>The line between two zones of a league, with its words; class "down" for the lower one.</summary>
public class ZoneLine : Widget;
