"""The other end of a socket, made of a socket.io that we didn't write (engine.io 4).

    socket_peer.py serve             prints its port, and serves the namespace /peer until its input closes
    socket_peer.py chat URL ID KEY   says a line in the world chat there, and prints what it hears
"""
import asyncio
import json
import socket
import sys

import socketio
from aiohttp import web


async def serve():
    server = socketio.AsyncServer(async_mode="aiohttp", ping_interval=0.05, ping_timeout=30)

    @server.on("echo", namespace="/peer")
    async def echo(sid, argument):
        await asyncio.sleep(0.2)  # a few heartbeats
        await server.emit("echoed", argument, to=sid, namespace="/peer")
        return "heard"

    @server.on("ask", namespace="/peer")
    async def ask(sid):
        async def answered():
            await server.disconnect(sid, namespace="/peer")

        await server.emit("question", 7, to=sid, namespace="/peer", callback=answered)

    app = web.Application()
    server.attach(app)
    runner = web.AppRunner(app)
    await runner.setup()
    door = socket.create_server(("127.0.0.1", 0))
    await web.SockSite(runner, door).start()
    print(door.getsockname()[1], flush=True)
    await asyncio.get_running_loop().run_in_executor(None, sys.stdin.read)


async def chat(url, character, key):
    client = socketio.AsyncClient(reconnection=False)
    heard = asyncio.Queue()
    room = "/global-chat"
    client.on("message", heard.put_nowait, namespace=room)
    await client.connect(url, namespaces=[room], transports=["websocket"], wait_timeout=60)
    await client.call("auth", {"character_id": int(character), "session_key": key}, namespace=room)
    await client.emit("open-chatbox", namespace=room)
    await asyncio.sleep(0.2)  # a few heartbeats
    await client.emit("sendMessage", "Grüße, \"moor\"", namespace=room)
    print(json.dumps(await asyncio.wait_for(heard.get(), 60)), flush=True)
    await client.disconnect()


asyncio.run({"serve": serve, "chat": chat}[sys.argv[1]](*sys.argv[2:]))
