namespace Scenes;

static class ServerMessageScenes
{
}
