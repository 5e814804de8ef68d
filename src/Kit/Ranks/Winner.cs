namespace Kit;

/// <summary>One of the three on a podium, by its Place: the face in Lead above the drum, name and content on it.</summary>
public class Winner : ListRow;
